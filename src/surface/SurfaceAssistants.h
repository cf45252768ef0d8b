#pragma once

#include "platform/compiler/CompilerMessage.h"
#include "platform/development/CodeAssistants.h"

class PainterRecord;

// The assistants that are attached to the painted object. Its class keeps their ids; all else follows from
// them.
std::vector<AssistantEntry const*> AttachedAssistants(PainterRecord const&); // that are registered here
void AttachAssistant(PainterRecord&, AssistantEntry const&);
void DetachAssistant(PainterRecord&, AssistantEntry const&);
void InvokeAssistant(PainterRecord&, AssistantEntry const&);

// For what is selected. Empty when nobody has registered one.
std::vector<AssistantEntry> const& OfferedAssistants(PainterRecord const&);

// What they object to, now that the object is saved
void AddObjections(PainterRecord&, std::vector<CompilerMessage>&);
