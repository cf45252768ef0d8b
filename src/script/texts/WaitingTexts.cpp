#include "script/texts/WaitingTexts.h"

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "script/texts/ScriptKinds.h"
#include "script/texts/ScriptWriter.h"

#include <algorithm>

bool IsThere(Runtime& runtime, ClassRef object)
{
    auto const name = vmGetClassName(runtime, object);
    return !name.empty() && !name.starts_with(deletedMark);
}

WaitingTexts& WaitingTexts::Of(ServiceRegistry& services)
{
    if (!services.GetService<WaitingTexts>())
        services.RegisterService<WaitingTexts>(std::make_shared<WaitingTexts>(services));
    return *services.GetService<WaitingTexts>();
}

WaitingTexts::WaitingTexts(ServiceRegistry& services)
    : site(services)
{
    if (auto* const hub = site.GetService<NotificationHub>())
        hub->Advise(*this);
}

WaitingTexts::~WaitingTexts()
{
    if (auto* const hub = site.GetService<NotificationHub>())
        hub->Unadvise(*this);
}

void WaitingTexts::Keep(WaitingText text) { texts.push_back(std::move(text)); }

std::optional<WaitingText> WaitingTexts::Take(ScriptPlace const& place)
{
    auto& environment = *site.GetService<Environment>();
    auto const* const undo = site.GetService<UndoManager>();
    bool const isReplaying = undo && undo->IsReplaying();
    auto const found = std::find_if(texts.rbegin(), texts.rend(), [&](WaitingText const& each) {
        return each.place == place && (!each.isForUndo || isReplaying)
            && (!each.stored
                || *each.stored
                    == KindOf(place).read(environment.runtime, OwnerOf(environment, place), place.script));
    });
    if (found == texts.rend())
        return {};
    auto text = std::move(*found);
    texts.erase(std::next(found).base());
    return text;
}

// Null: nothing holds up a save.
WaitingText const* WaitingTexts::FindUnstored() const
{
    auto& runtime = site.GetService<Environment>()->runtime;
    auto const found = std::ranges::find_if(texts, [&](WaitingText const& each) {
        return !each.isForUndo && !each.stored && IsThere(runtime, each.place.object);
    });
    return found == texts.end() ? nullptr : &*found;
}

Answer WaitingTexts::OnNotify(NotifyCode code, Notice notice)
{
    if (code == NotifyCode::BeforeSave)
        return LeaveForSave();
    if (code == NotifyCode::AskUnstored)
        return FindUnstored() ? Answer::refused : Answer::none;
    if (code == NotifyCode::AfterSave)
        for (auto& text : texts)
            notice.As<SaveNotice>().Follow(text.place.object);
    return Answer::none;
}

// They may be right by now. The first that is not holds up the save, and is shown.
Answer WaitingTexts::LeaveForSave()
{
    for (auto count = texts.size(); count > 0; --count) {
        auto const* const next = FindUnstored();
        auto* const panes = site.GetService<LayoutManager>();
        if (!next || !panes)
            break;
        auto* const open = panes->FindView(ViewCode::script);
        auto* const writer = WriterIn(open ? open : panes->ShowView(ViewCode::script));
        if (writer && !writer->StoreWaiting(ScriptPlace(next->place)))
            return Answer::refused;
    }
    return Answer::none;
}
