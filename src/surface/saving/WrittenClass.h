#pragma once

#include "platform/Ref.h"
#include "platform/values/ClassIds.h"

#include <string>
#include <vector>

class ClassTypeSymbol;
class ControlObject;
class PainterRecord;

// A class of the painted entry as its source text shows it, with what is declared in it.
struct WrittenClass {
    Ref<ClassTypeSymbol> symbol;
    std::string name;
    TypeCode type = 0;
    bool isMain = false;
    bool isInherited = false; // the ancestor of the painted object declares it
    bool lacksAncestor = false; // its text stays as it is stored
    bool ordersControls = false; // a tab, a page or a band: its own create event tells their order
    std::vector<WrittenClass> controls; // the client area of an MDI frame comes first
    std::vector<WrittenClass> nonVisualObjects;
};

WrittenClass DescribePaintedObject(PainterRecord const&);
WrittenClass DescribeEntry(ControlObject const& main); // with what is declared in the same entry
