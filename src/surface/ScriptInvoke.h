#pragma once

class ControlObject;
class PainterRecord;

void KVWS_ScriptInvoke(PainterRecord&, ControlObject const&); // shows its script
