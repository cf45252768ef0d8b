#pragma once

class PainterRecord;

// Asks about changes that are not saved, and saves them if the developer wants it. True: go on.
enum class Changes { mayBeLost, mustBeSaved, mustBePrinted };
bool AskToSave(PainterRecord&, Changes);
