#pragma once

#include "platform/drawing/Handles.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/values/ClassIds.h"

#include <string>

class ControlObject;
class PainterRecord;

// Asks which user object the create tool is to place, and arms the tool.
void StartUserObjectTool(PainterRecord&);
void ArmUserObjectTool(PainterRecord&, std::string name); // none: the tool is put away

// The name of one that the developer chooses. Empty: none, or he draws a new one. Then the command comes
// again as soon as that is done, and gets its name.
std::string ChooseUserObject(PainterRecord&, int command);
void OnPainterClosed(PainterRecord&, Window frame); // another one's

// Texts name what they use, and not its library. False: that leads to another object, which the developer
// does not want.
bool MayUse(PainterRecord const&, EntryKind, std::string const& name, std::string const& library);

enum class PlacedAs { control, nonVisualObject };
// None when this user object cannot be part of the painted one; the developer has been told why.
ClassRef FindPlaceableClass(PainterRecord&, std::string const& name, PlacedAs = PlacedAs::control);
bool IsNameFree(PainterRecord const&, std::string const& name); // else the developer has been told

// Pages are added behind the others; null when there is none.
bool TakesPages(ControlObject const&);
ControlObject* InsertTabPage(PainterRecord&, ControlObject& tab);
ControlObject* InsertUserObjectTabPage(PainterRecord&, ControlObject& tab); // asks which one
