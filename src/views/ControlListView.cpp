/*
 * Lists the controls of the painted object as rows of an ObjectRowsView. This class supplies just
 * two things to it: which objects are listed, and in what order.
 */
#include "views/ControlListView.h"

#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "resources/TextIds.h"
#include "views/ObjectRowsView.h"

namespace {

constexpr ViewKind kindOfView { .code = ViewCode::controlList, .title = TextId::ControlListTitle };

class ControlListView final : public ObjectRowsView {
public:
    ControlListView(ServiceRegistry& services, ViewFrame& pane)
        : ObjectRowsView(services, pane, kindOfView)
    {
    }

private:
    Objects ListedObjects() const override
    {
        Objects listed;
        // Objects for which IsDeclaredHere is false are left out. The pointers lead into the
        // painter's own list and do not own anything.
        for (auto& object : painter.controlList)
            if (object.IsDeclaredHere())
                listed.push_back(&object);
        return listed;
    }

    // By kind and name.
    void Sort(Objects& listed) const override
    {
        // The type code decides first and the name only within one type. The sort is stable, so
        // objects equal in both keep their order from controlList.
        std::ranges::stable_sort(listed, [](auto const* a, auto const* b) {
            return a->GetTypeCode() != b->GetTypeCode() ? a->GetTypeCode() < b->GetTypeCode()
                                                        : CompareTexts(a->GetName(), b->GetName()) < 0;
        });
    }
};

}

Ref<View> CreateControlListView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    // Null when the services hold no PainterRecord, since the rows come from it.
    return services.GetService<PainterRecord>() ? MakeView<ControlListView>(services, frame, parent)
                                                : nullptr;
}
