#include "platform/windows/desktop/DesktopSession.h"

#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <X11/ICE/ICElib.h>
#include <X11/SM/SMlib.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstdlib>
#include <thread>

namespace {

int heard = -1; // what the manager hears goes into this pipe

void Tell(std::string_view what) { std::ignore = write(heard, what.data(), what.size()); }

void EndSession(SmsConn program) { SmsSaveYourself(program, SmSaveBoth, true, SmInteractStyleAny, false); }

// It ends the session as soon as a program has said what it is, and again when that was cancelled.
Status Welcome(SmsConn, SmPointer, unsigned long* mask, SmsCallbacks* calls, char**)
{
    *mask = SmsRegisterClientProcMask | SmsInteractRequestProcMask | SmsInteractDoneProcMask
        | SmsSaveYourselfDoneProcMask | SmsCloseConnectionProcMask | SmsSetPropertiesProcMask;
    calls->register_client.callback = [](SmsConn program, SmPointer, char*) -> Status {
        SmsRegisterClientReply(program, SmsGenerateClientID(program));
        return true;
    };
    calls->set_properties.callback = [](SmsConn program, SmPointer, int, SmProp**) { EndSession(program); };
    calls->interact_request.callback = [](SmsConn program, SmPointer, int) { SmsInteract(program); };
    calls->interact_done.callback
        = [](SmsConn, SmPointer, Bool isCancelled) { Tell(isCancelled ? "cancelled, " : "agreed, "); };
    calls->save_yourself_done.callback = [](SmsConn program, SmPointer, Bool isDone) {
        if (isDone)
            SmsDie(program);
        else
            EndSession(program);
    };
    calls->close_connection.callback = [](SmsConn, SmPointer, int, char**) {
        Tell("left");
        _exit(0);
    };
    return true;
}

[[noreturn]] void ManageSession()
{
    constexpr auto isWelcome = [](char*) -> Bool { return true; };
    int count = 0;
    IceListenObj* doors = nullptr;
    char reason[256];
    if (!SmsInitialize("test", "1", Welcome, nullptr, isWelcome, sizeof reason, reason)
        || !IceListenForConnections(&count, &doors, sizeof reason, reason))
        _exit(1);
    for (int i = 0; i < count; ++i)
        IceSetHostBasedAuthProc(doors[i], isWelcome);
    Tell(std::string(IceComposeNetworkIdList(count, doors)) + "\n");
    std::vector<pollfd> sources;
    for (int i = 0; i < count; ++i)
        sources.push_back({ IceGetListenConnectionNumber(doors[i]), POLLIN, 0 });
    std::map<int, IceConn> programs;
    while (poll(sources.data(), sources.size(), -1) > 0)
        for (std::size_t i = 0; i < sources.size(); ++i) {
            if (!sources[i].revents)
                continue;
            IceAcceptStatus status {};
            if (i >= static_cast<std::size_t>(count)) {
                IceProcessMessages(programs[sources[i].fd], nullptr, nullptr);
            } else if (IceConn const program = IceAcceptConnection(doors[i], &status)) {
                programs[IceConnectionNumber(program)] = program;
                sources.push_back({ IceConnectionNumber(program), POLLIN, 0 });
            }
        }
    _exit(0);
}

std::string ReceiveLine(int pipe)
{
    std::string line;
    for (char next = 0; read(pipe, &next, 1) == 1 && next != '\n';)
        line += next;
    return line;
}

int questions = 0;
bool isOver = false;

LRESULT Answer(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_QUERYENDSESSION)
        return ++questions > 1;
    isOver |= message == WM_ENDSESSION && wParam;
    return DefWindowProc(window, message, wParam, lParam);
}

}

TEST(DesktopSession, EndsWhenTheProgramAgrees)
{
    int told[2];
    ASSERT_EQ(pipe(told), 0);
    heard = told[1];
    pid_t const manager = fork();
    if (!manager)
        ManageSession();
    close(told[1]);
    setenv("SESSION_MANAGER", ReceiveLine(told[0]).c_str(), 1);

    Bench bench;
    RegisterClass({ .name = "main", .procedure = Answer });
    ASSERT_TRUE(CreateWindowEx(0, "main", {}, WS_POPUP | WS_VISIBLE, 0, 0, 100, 100, {}));
    std::atomic<bool> isCalled = false;
    auto session = DesktopSession::Join([&] { isCalled = true; });
    ASSERT_TRUE(session);
    for (int time = 0; time < 500 && !isOver; ++time) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (isCalled.exchange(false))
            session->Read();
        bench.Advance(100);
    }
    EXPECT_TRUE(isOver);
    session.reset();
    EXPECT_EQ(ReceiveLine(told[0]), "cancelled, agreed, left");
    kill(manager, SIGKILL);
    waitpid(manager, nullptr, 0);
    close(told[0]);
}
