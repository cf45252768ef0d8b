/*
 * Checks which entries the property list offers for a user object placed on a window and for one
 * that serves as a tab page, before and after their ObjectType changes. ShownOf gives the names
 * that are listed out of those asked for, each followed by a space.
 */
#include "platform/catalogue/PropertyWords.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/UserObjectPlacing.h"
#include "tests/painters/ListedProperties.h"
#include "tests/painters/PaintedWindow.h"

namespace {

class UserObjectEntries : public PaintedWindow { };

TEST_F(UserObjectEntries, FitWhatTheObjectIsUsedFor)
{
    auto& placed
        = *AddControl(record, { systemClass(SystemType::UserObject), *record.mainObject, Point { 10, 10 } });
    auto& tab = Place(SystemType::Tab, { 200, 50 });
    auto& page = *InsertTabPage(record, tab);
    auto const shownOf = [](ControlObject& object) {
        return ListedProperties(object).ShownOf(
            { "Text", "TabText", "TabTextColor", "X", "Border", "HScrollBar", "ClassName", "Style" });
    };
    EXPECT_EQ(shownOf(placed), "X Border HScrollBar ");
    EXPECT_EQ(shownOf(page), "TabText TabTextColor ");
    // Made before the type changes, unlike the lists of shownOf, which are new at each call: a
    // list that already exists has to follow the object too.
    ListedProperties list(placed);
    placed.SetPropertyLong(Property::ObjectType, 1);
    EXPECT_EQ(list.ShownOf({ "ClassName", "LibraryName", "Style" }), "ClassName LibraryName Style ");
    EXPECT_EQ(shownOf(placed), "Text X Border HScrollBar ClassName Style ");

    ListedProperties pageList(page);
    // The page has no Text entry of its own in the list; what is set under TabText arrives in the
    // Text property.
    auto const text = pageList.FindEntry("TabText");
    text->SetValue("Address");
    page.SetProperty(*text);
    EXPECT_EQ(page.GetPropertyText(Property::Text), "Address");
    page.SetPropertyLong(Property::ObjectType, 1);
    EXPECT_EQ(shownOf(page), "TabText TabTextColor ClassName Style ");
}

}
