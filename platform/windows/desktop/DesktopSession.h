#pragma once

#include <functional>
#include <memory>
#include <thread>

struct _SmcConn;

// The session manager of an X desktop tells its programs that the session is about to end, and waits until
// they agree.
class DesktopSession {
public:
    // Null where no session is managed. A thread of its own calls `wake` when there is something to read.
    static std::unique_ptr<DesktopSession> Join(std::function<void()> const& wake);
    ~DesktopSession();
    DesktopSession(DesktopSession const&) = delete;
    DesktopSession& operator=(DesktopSession const&) = delete;

    void Read();

private:
    enum class State { idle, asked, agreed };
    using Manager = _SmcConn*;

    DesktopSession() = default;
    bool Open();
    void Describe() const;
    void Watch(std::function<void()> const& wake) const;
    void Answer(bool mayEnd);
    void Leave();

    // What the manager says, in its own words.
    static void SaveYourself(Manager, void* session, int, int isShutdown, int interactStyle, int isHurried);
    static void Interact(Manager, void* session);
    static void ShutdownCancelled(Manager, void* session);
    static void Die(Manager, void* session);

    Manager manager = nullptr;
    State state = State::idle;
    int end[2] { -1, -1 }; // a pipe; closing it ends the thread
    std::thread watcher;
};
