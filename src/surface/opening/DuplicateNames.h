#pragma once

class PainterRecord;

// An ancestor may have got a control that is named like one of the descendant's own. Asks the developer
// whether the own ones get free names. Then they are selected, since scripts may have to follow.
void CheckDuplicateNames(PainterRecord&);
void ResetDuplicateNames(PainterRecord&);

// An object lies within another one by its name. So nothing is saved while one of its own is named like an
// inherited one in which something new lies: the developer is told, and finds it selected.
bool HasClearNames(PainterRecord&);
