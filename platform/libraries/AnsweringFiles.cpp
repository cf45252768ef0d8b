#include "platform/libraries/AnsweringFiles.h"

#include "platform/libraries/LibraryPaths.h"

#include <future>
#include <map>
#include <sys/stat.h>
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
        struct stat status { };
        stat(file.c_str(), &status);
    });
    Question question { Clock::now(), look.get_future() };
    std::thread(std::move(look)).detach();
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
