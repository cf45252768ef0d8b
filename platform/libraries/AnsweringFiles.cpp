#include "platform/libraries/AnsweringFiles.h"

#include "platform/libraries/LibraryPaths.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <future>
#include <map>
#include <system_error>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

struct Question {
    Clock::time_point since; // it was asked, or answered
    std::future<void> answer;
    bool isAnswered = false;
};

// Nothing ends a thread that waits for a file system. So there is at most one for each path, and it touches
// nothing that the program has.
Question Ask(std::string_view path)
{
    std::packaged_task<void()> look([file = WrittenPath(path)] {
        struct statx status { };
        statx(AT_FDCWD, file.c_str(), AT_STATX_FORCE_SYNC, STATX_TYPE, &status); // not as it was remembered
    });
    Question question { Clock::now(), look.get_future() };
    try {
        std::thread(std::move(look)).detach();
    } catch (std::system_error const&) {
        // Too many run already. The task is gone, and that counts as an answer.
    }
    return question;
}

}

bool DoesAnswer(std::string_view path, std::chrono::milliseconds patience)
{
    constexpr std::chrono::seconds lasting(1); // of an answer: libraries are looked at thousands of times
    static std::map<std::string, Question, std::less<>> questions;
    auto known = questions.find(path);
    if (known == questions.end())
        known = questions.emplace(path, Ask(path)).first;
    else if (known->second.isAnswered && Clock::now() - known->second.since > lasting)
        known->second = Ask(path);
    auto& question = known->second;
    if (!question.isAnswered
        && question.answer.wait_until(question.since + patience) == std::future_status::ready) {
        question.isAnswered = true;
        question.since = Clock::now();
    }
    return question.isAnswered;
}
