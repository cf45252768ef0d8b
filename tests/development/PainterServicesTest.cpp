/*
 * Tests what the parts of a painter share: the hub that passes notifications around, and the
 * registry in which services find each other. The hub is tried with receivers that run a function
 * given by the test, so they can answer, write into the notice or change the hub while it is at
 * work. The registry is tried for the order of its lookups and for the order in which it shuts
 * down.
 */
#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Runtime.h"

#include <gtest/gtest.h>

#include <functional>
#include <optional>

namespace {

struct Receiver : NotificationReceiver {
    explicit Receiver(std::function<Answer(Notice)> whenTold = [](Notice) { return Answer::none; })
        : told(std::move(whenTold))
    {
    }
    Answer OnNotify(NotifyCode, Notice notice) override { return told(notice); }
    std::function<Answer(Notice)> told;
};
}

TEST(NotificationHub, TellsAllButTheSenderUntilOneAnswers)
{
    NotificationHub hub;
    std::string order;
    Receiver sender([&](Notice) { return order += 's', Answer::handled; });
    Receiver first([&](Notice) { return order += 'a', Answer::none; });
    Receiver second([&](Notice notice) { return notice.As<int>() = 7, order += 'b', Answer::refused; });
    Receiver third([&](Notice) { return order += 'c', Answer::handled; });
    // The order of advising is the order of telling. The sender is left out, `first` has no
    // answer, and `second` ends the round with its own, so `third` is not reached.
    for (auto* receiver : { &sender, &first, &second, &third })
        hub.Advise(*receiver);
    int line = 3;
    EXPECT_EQ(hub.Notify(NotifyCode::GoToLine, &line, &sender), Answer::refused);
    EXPECT_EQ(order, "ab");
    // The notice leads to the variable itself, so a receiver can hand a value back.
    EXPECT_EQ(line, 7);
}

TEST(NotificationHub, ReceiversMayComeAndGoAndSoMayTheHub)
{
    std::optional<NotificationHub> hub(std::in_place);
    int calls = 0;
    Receiver late([&](Notice) { return ++calls, Answer::none; });
    Receiver gone([&](Notice) { return ++calls, Answer::none; });
    Receiver first;
    // Set after construction because the function needs `first` itself. During the outer round it
    // removes two receivers and adds one: `gone` must not be told any more, and `late` must not
    // join a round that began without it, or there would be more than one call.
    first.told = [&](Notice) {
        hub->Unadvise(first);
        hub->Unadvise(gone);
        hub->Advise(late);
        return hub->Notify(NotifyCode::EndTyping); // reaches `late` only
    };
    hub->Advise(first);
    hub->Advise(gone);
    hub->Notify(NotifyCode::Changed);
    EXPECT_EQ(calls, 1);

    // Destroys the hub within its own Notify, which must then stop without touching its members or
    // telling `gone`.
    late.told = [&](Notice) { return hub.reset(), Answer::none; };
    hub->Advise(gone);
    hub->Notify(NotifyCode::Changed);
    EXPECT_EQ(calls, 1);
}

TEST(ServiceRegistry, FallsBackToTheEnvironment)
{
    Runtime runtime;
    Environment environment { runtime, {} };
    ServiceRegistry painter(environment);
    EXPECT_EQ(painter.GetService<Environment>(), &environment);
    EXPECT_EQ(painter.GetService<NotificationHub>(), nullptr);
    NotificationHub common;
    // Registered after the painter's registry was made and still found, so the lookup happens at
    // each request.
    environment.services.RegisterService<NotificationHub>(common);
    EXPECT_EQ(painter.GetService<NotificationHub>(), &common);
    auto const own = std::make_shared<NotificationHub>();
    // An own service goes before the common one of the same type.
    painter.RegisterService<NotificationHub>(own);
    EXPECT_EQ(painter.GetService<NotificationHub>(), own.get());
}

TEST(ServiceRegistry, ShutDownEndsTheHistoryWhileItsServicesAreThere)
{
    struct Unit : UndoUnit {
        Unit(ServiceRegistry& registry, bool& found)
            : services(registry)
            , foundHub(found)
        {
        }
        // Tells whether the hub could still be found when the history was dropped.
        ~Unit() override { foundHub = services.GetService<NotificationHub>(); }
        bool Undo() override { return true; }
        bool Redo() override { return true; }
        ServiceRegistry& services;
        bool& foundHub;
    };
    ServiceRegistry painter;
    painter.RegisterService<NotificationHub>(std::make_shared<NotificationHub>());
    // Because of this reference, letting go of the service would not end the history; ShutDown has
    // to clear it expressly.
    auto const undo = std::make_shared<UndoManager>(); // somebody still holds it
    painter.RegisterService<UndoManager>(undo);
    bool foundHub = false;
    undo->Add(std::make_shared<Unit>(painter, foundHub));
    painter.ShutDown();
    EXPECT_TRUE(foundHub);
    EXPECT_EQ(painter.GetService<NotificationHub>(), nullptr);
}
