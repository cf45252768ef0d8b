/*
 * Takes part in the shutdown of an X session. A thread watches the connection and only calls
 * `wake`; Read handles the messages and thereby runs the static callbacks. SaveYourself asks leave
 * to interact, Interact puts the question, and Answer tells the manager the result; Die then ends
 * the program, after asking if nobody has agreed. `state` remembers how far this has come, so that
 * no request is answered twice.
 */
#include "platform/windows/desktop/DesktopSession.h"

#include "platform/windows/desktop/Front.h"

#include <X11/ICE/ICElib.h>
#include <X11/SM/SMlib.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

static DesktopSession* current = nullptr; // the developer's answer can come when it is over

std::unique_ptr<DesktopSession> DesktopSession::Join(std::function<void()> const& wake)
{
    std::unique_ptr<DesktopSession> session(new DesktopSession);
    if (!std::getenv("SESSION_MANAGER") || !session->Open())
        return nullptr;
    current = session.get();
    // The thread keeps the bare address, which stays the same when the unique_ptr goes to the
    // caller; the destructor joins the thread before the object is gone.
    session->watcher = std::thread([watched = session.get(), wake] { watched->Watch(wake); });
    return session;
}

DesktopSession::~DesktopSession()
{
    current = nullptr;
    Leave();
}

bool DesktopSession::Open()
{
    IceSetIOErrorHandler([](IceConn) {}); // the usual one ends the program
    SmcCallbacks calls {
        .save_yourself = { SaveYourself, this },
        .die = { Die, this },
        .save_complete = { [](SmcConn, SmPointer) {}, this },
        .shutdown_cancelled = { ShutdownCancelled, this },
    };
    char* id = nullptr;
    char reason[1] {};
    manager = SmcOpenConnection(nullptr, nullptr, SmProtoMajor, SmProtoMinor,
        SmcSaveYourselfProcMask | SmcDieProcMask | SmcSaveCompleteProcMask | SmcShutdownCancelledProcMask,
        &calls, nullptr, &id, sizeof reason, reason);
    std::free(id);
    if (!manager || pipe(end) != 0)
        return false;
    Describe();
    return true;
}

// The manager insists on these. It is not to start the program again: that is the developer's matter.
void DesktopSession::Describe() const
{
    std::error_code error;
    std::string program = std::filesystem::read_symlink("/proc/self/exe", error);
    // The hint is one raw byte, not a digit, as its type SmCARD8 wants it.
    std::string user = std::to_string(getuid()), never(1, SmRestartNever);
    struct {
        char const *name, *type;
        std::string& text;
    } const facts[] = {
        { SmProgram, SmARRAY8, program },
        { SmUserID, SmARRAY8, user },
        { SmRestartCommand, SmLISTofARRAY8, program },
        { SmCloneCommand, SmLISTofARRAY8, program },
        { SmRestartStyleHint, SmCARD8, never },
    };
    SmPropValue values[std::size(facts)];
    SmProp properties[std::size(facts)];
    SmProp* all[std::size(facts)];
    for (std::size_t place = 0; auto const& [name, type, text] : facts) {
        values[place] = { static_cast<int>(text.size()), text.data() };
        properties[place] = { const_cast<char*>(name), const_cast<char*>(type), 1, &values[place] };
        all[place] = &properties[place];
        ++place;
    }
    SmcSetProperties(manager, std::size(facts), all);
}

void DesktopSession::Watch(std::function<void()> const& wake) const
{
    pollfd sources[]
        = { { IceConnectionNumber(SmcGetIceConnection(manager)), POLLIN, 0 }, { end[0], POLLIN, 0 } };
    // Closing end[1] makes poll report a hang-up on end[0], though only POLLIN was asked for, and
    // the loop ends. Data that stays unread wakes the program again after each pause: in 200 ms
    // about four times.
    while (poll(sources, std::size(sources), -1) > 0 && !sources[1].revents) {
        wake();
        constexpr std::chrono::milliseconds pause(50); // until it is read
        std::this_thread::sleep_for(pause);
    }
}

void DesktopSession::Read()
{
    if (!manager)
        return;
    auto* const connection = SmcGetIceConnection(manager);
    pollfd source { IceConnectionNumber(connection), POLLIN, 0 };
    auto status = IceProcessMessagesSuccess;
    while (status == IceProcessMessagesSuccess && poll(&source, 1, 0) > 0)
        status = IceProcessMessages(connection, nullptr, nullptr);
    // The library has disposed of the connection itself in this case, so Leave must not close it
    // again.
    if (status == IceProcessMessagesConnectionClosed)
        manager = nullptr;
    if (status != IceProcessMessagesSuccess)
        Leave();
}

void DesktopSession::Leave()
{
    // The order matters: closing the write end gets the thread out of its poll, and the read end
    // stays open until the thread has ended. When Read has left already, the destructor finds -1,
    // no thread and null here.
    close(std::exchange(end[1], -1));
    if (watcher.joinable())
        watcher.join();
    close(std::exchange(end[0], -1));
    if (auto* const left = std::exchange(manager, nullptr))
        SmcCloseConnection(left, 0, nullptr);
}

// Nothing is kept from one session to the next: only unsaved work matters.
void DesktopSession::SaveYourself(
    Manager manager, void* session, int, int isShutdown, int interactStyle, int isHurried)
{
    // The manager waits for SmcSaveYourselfDone after this request. It goes out at once unless the
    // developer can be asked; then Answer or ShutdownCancelled sends it.
    bool const mayAsk = isShutdown && !isHurried && interactStyle != SmInteractStyleNone;
    int const dialog = interactStyle == SmInteractStyleAny ? SmDialogNormal : SmDialogError;
    if (mayAsk && SmcInteractRequest(manager, dialog, Interact, session))
        static_cast<DesktopSession*>(session)->state = State::asked;
    else
        SmcSaveYourselfDone(manager, true);
}

void DesktopSession::Interact(Manager, void*)
{
    InputEnd([](bool mayEnd) {
        if (current)
            current->Answer(mayEnd);
    });
}

void DesktopSession::Answer(bool mayEnd)
{
    // After a cancelled shutdown the state is idle again, and a late answer is dropped.
    if (!manager || state != State::asked)
        return;
    state = mayEnd ? State::agreed : State::idle;
    // The second argument asks to cancel the shutdown: a refusal sends true here, and false as the
    // success of the save.
    SmcInteractDone(manager, !mayEnd);
    SmcSaveYourselfDone(manager, mayEnd);
}

void DesktopSession::ShutdownCancelled(Manager manager, void* session)
{
    // Only a request still in the state `asked` is owed its end; once agreed, Answer has sent it.
    if (std::exchange(static_cast<DesktopSession*>(session)->state, State::idle) == State::asked)
        SmcSaveYourselfDone(manager, false);
}

void DesktopSession::Die(Manager, void* session)
{
    if (static_cast<DesktopSession*>(session)->state == State::agreed)
        InputEnded();
    else
        InputEnd([](bool mayEnd) {
            if (mayEnd)
                InputEnded();
        });
}
