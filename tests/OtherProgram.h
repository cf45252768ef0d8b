#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

// Runs `work` in a process of its own and waits until it has written a byte to its pipe.
class OtherProgram {
public:
    explicit OtherProgram(auto work)
    {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        process = fork();
        if (process == 0) {
            work(ends[1]);
            _exit(0);
        }
        close(ends[1]);
        char ready = 0;
        EXPECT_EQ(read(ends[0], &ready, 1), 1);
        close(ends[0]);
    }
    ~OtherProgram()
    {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }

private:
    pid_t process;
};
inline void Tell(int pipeEnd) { EXPECT_EQ(write(pipeEnd, "x", 1), 1); }
