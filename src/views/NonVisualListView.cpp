/*
 * Lists the painter's non-visual objects as rows, followed by the main object when it is itself
 * non-visual, and serves the commands that create, duplicate, delete and select them. The base
 * class fills the rows and keeps them in step with the selection, while this class says what is
 * listed and what a click beside the rows does. A user object can be asked for by menu command or
 * by a CreateNonVisual notification, and both ways end in Add. The edit commands work on the
 * non-visual part of the painter's selection.
 */
#include "views/NonVisualListView.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "resources/TextIds.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/UserObjectPlacing.h"
#include "views/ObjectRowsView.h"

using namespace CommandId;

namespace {

constexpr ViewKind kindOfView { .code = ViewCode::nonVisualObjects, .title = TextId::NonVisualListTitle };

struct CreatedKind {
    int command;
    TypeCode type;
};
// GetMenuStates enables what stands in this table and RunMenuCommand looks commands up in it, so
// one new row serves both. NewNonVisualObject is handled apart, because its class is chosen when
// the command runs.
constexpr CreatedKind createdKinds[] = {
    { ToolDataStore, SystemType::DataStore },
    { NewAdoResultSet, SystemType::AdoResultSet },
    { NewConnection, SystemType::Connection },
    { NewDynamicDescriptionArea, SystemType::DynamicDescriptionArea },
    { NewDynamicStagingArea, SystemType::DynamicStagingArea },
    { NewError, SystemType::Error },
    { NewInternetResult, SystemType::InternetResult },
    { NewMarlockOrb, SystemType::MarlockOrb },
    { NewMailSession, SystemType::MailSession },
    { NewMessage, SystemType::Message },
    { NewOleObject, SystemType::OleObject },
    { NewOleStorage, SystemType::OleStorage },
    { NewOleStream, SystemType::OleStream },
    { NewOleTxnObject, SystemType::OleTxnObject },
    { NewPipeline, SystemType::Pipeline },
    { NewProfiling, SystemType::Profiling },
    { NewTiming, SystemType::Timing },
    { NewTraceFile, SystemType::TraceFile },
    { NewTraceTree, SystemType::TraceTree },
    { NewTransaction, SystemType::Transaction },
    { NewSslCallback, SystemType::SslCallback },
};

class NonVisualListView final : public ObjectRowsView {
public:
    NonVisualListView(ServiceRegistry& services, ViewFrame& pane)
        : ObjectRowsView(services, pane, kindOfView)
    {
    }

private:
    Answer OnNotify(NotifyCode, Notice) override;

    Objects ListedObjects() const override;
    // Rows a, b, c become c, b, a, so a main object that was listed last then comes first.
    void Sort(Objects& listed) const override { std::ranges::reverse(listed); }
    void OnEmptyClick() override;

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;

    void Add(std::string const& userObject);
    void SelectEach();
};

Answer NonVisualListView::OnNotify(NotifyCode code, Notice notice)
{
    if (code != NotifyCode::CreateNonVisual)
        return ObjectRowsView::OnNotify(code, notice);
    // The view comes to the front before the object is added. The notification counts as handled
    // even if Add creates nothing.
    ActivateAndShow();
    Add(notice.As<std::string>());
    return Answer::handled;
}

NonVisualListView::Objects NonVisualListView::ListedObjects() const
{
    Objects listed;
    for (auto const& object : painter.nonVisualObjects)
        listed.push_back(object.get());
    if (painter.mainObject && DescendsFrom(painter.mainObject->GetTypeCode(), SystemType::NonVisualObject))
        listed.push_back(painter.mainObject);
    return listed;
}

void NonVisualListView::OnEmptyClick()
{
    // With no non-visual object selected, the click leaves the painter's selection as it is.
    if (!painter.selectionList.NonVisual().empty())
        SelectPaintedObject(painter);
}

// Commands

void NonVisualListView::GetEditStates(CommandStateTable& table) const
{
    auto const& selected = painter.selectionList.NonVisual();
    bool const isAnySelected = !selected.empty();
    // One inherited object among the selected ones is enough to forbid cut and delete. The test
    // for an empty selection is needed, since none_of is true for an empty range.
    bool const canGo = isAnySelected && std::ranges::none_of(selected, &ControlObject::IsInherited);
    table.Add(EditCopy, isAnySelected);
    table.Add(EditDuplicate, isAnySelected);
    table.Add(EditCut, canGo);
    table.Add(EditDelete, canGo);
    table.Add(EditPaste, false);
    // The row of the main object does not count here, because SelectEach does not select it
    // either.
    table.Add(EditSelectAll, !painter.nonVisualObjects.empty());
}

void NonVisualListView::GetMenuStates(CommandStateTable& table) const
{
    for (auto const& kind : createdKinds)
        table.Add(kind.command, true);
    table.Add(NewNonVisualObject, true);
}

bool NonVisualListView::RunEditCommand(int command)
{
    auto const& selected = painter.selectionList.NonVisual();
    switch (command) {
    case EditCut: // nothing can be pasted here
    case EditDelete:
        DeleteControls(painter, selected);
        return true;
    case EditCopy:
        return true;
    case EditDuplicate:
        DuplicateNonVisualObjects(painter);
        return true;
    case EditSelectAll:
        SelectEach();
        return true;
    default:
        return false;
    }
}

bool NonVisualListView::RunMenuCommand(int command)
{
    if (command == NewNonVisualObject) {
        if (auto const chosen = ChooseUserObject(painter, command); !chosen.empty())
            Add(chosen);
        // An empty choice adds nothing, but the command still counts as served.
        return true;
    }
    auto const kind = std::ranges::find(createdKinds, command, &CreatedKind::command);
    if (kind == std::end(createdKinds))
        return false;
    AddNonVisualObject(painter, systemClass(kind->type));
    return true;
}

void NonVisualListView::Add(std::string const& userObject)
{
    // Both checks come before anything is created: the name has to be free, and the class has to
    // be one that can be placed as a non-visual object.
    if (!IsNameFree(painter, userObject))
        return;
    if (auto const found = FindPlaceableClass(painter, userObject, PlacedAs::nonVisualObject))
        AddNonVisualObject(painter, found);
}

void NonVisualListView::SelectEach()
{
    // There is no Clear before the loop, so this adds to the selection that exists.
    SelectionChange selection(painter);
    for (auto const& object : painter.nonVisualObjects)
        selection.Add(*object);
}

}

Ref<View> CreateNonVisualListView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    // The constructor of the base class dereferences this service without a test, so the view may
    // only be made where a painter record exists.
    return services.GetService<PainterRecord>() ? MakeView<NonVisualListView>(services, frame, parent)
                                                : nullptr;
}
