/*
 * Declares one yes-or-no test of a control, which is handed over by const reference.
 */
#pragma once

class ControlObject;
class PainterRecord;

bool IsActionButton(ControlObject const&);
