#pragma once

class PainterRecord;
struct PainterOpenRequest;

// Shows the text and the line that a request names, if it does. The developer is told when there is none
// such.
void ShowWantedScript(PainterRecord&, PainterOpenRequest const&);
