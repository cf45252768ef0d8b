#pragma once

class PainterRecord;

bool AskForRelation(PainterRecord&); // between the master and the detail of a form
