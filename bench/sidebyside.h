#pragma once

#include <sys/resource.h>
#include <sys/wait.h>
#include <time.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <vector>

/// Measures two things in turn, so that whatever else the machine does troubles both alike.
namespace sidebyside {

/// Seconds by the clock, and those that the processor was at work: on a busy machine the more telling ones.
struct Time {
    double clock = 0;
    double processor = 0;
};

inline double now(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

/// Of the calling thread.
class Stopwatch {
public:
    Time read() const {
        return {now(CLOCK_MONOTONIC) - m_start.clock, now(CLOCK_THREAD_CPUTIME_ID) - m_start.processor};
    }

private:
    const Time m_start{now(CLOCK_MONOTONIC), now(CLOCK_THREAD_CPUTIME_ID)};
};

inline double processorTime(const rusage& usage) {
    const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

/// Of all our threads, and of the commands that have ended.
inline double processorTimeOfAll() {
    rusage commands;
    getrusage(RUSAGE_CHILDREN, &commands);
    return now(CLOCK_PROCESS_CPUTIME_ID) + processorTime(commands);
}

struct Cost : Time {
    double megabytes = 0;
};

/// So that the time of all its threads and commands can be told, and its memory.
inline Cost inOwnProcess(const std::function<void()>& work) {
    std::fflush(stdout);
    const double start = now(CLOCK_MONOTONIC);
    const pid_t child = fork();
    if (child == 0) {
        work();
        std::fflush(stdout);
        _exit(0);
    }
    int status = 0;
    rusage usage{};
    if (wait4(child, &status, 0, &usage) != child || status != 0) std::abort();
    return {{now(CLOCK_MONOTONIC) - start, processorTime(usage)}, double(usage.ru_maxrss) / 1024};
}

inline void print(const char* referenceName, const Time& reference, const char* name, const Time& result) {
    std::printf("%-32s%11s%14s\n", "", "clock", "processor");
    std::printf("%-32s%8.1f ms%11.1f ms\n", referenceName, reference.clock * 1e3, reference.processor * 1e3);
    std::printf("%-32s%8.1f ms%11.1f ms\n", name, result.clock * 1e3, result.processor * 1e3);
    std::printf("%-32s%11.2f%14.2f\n\n", "ratio", result.clock / reference.clock,
                result.processor / reference.processor);
    std::fflush(stdout);
}

inline Time median(const std::vector<Time>& times) {
    const auto middle = [&times](double Time::*part) {
        std::vector<double> values;
        for (const Time& time : times) values.push_back(time.*part);
        std::ranges::nth_element(values, values.begin() + long(values.size() / 2));
        return values[values.size() / 2];
    };
    return {middle(&Time::clock), middle(&Time::processor)};
}

/// Both answer the Time they took; the first round only warms up. Prints the medians and their ratio.
template <class Reference, class Measured>
void compare(const char* referenceName, Reference reference, const char* name, Measured measured,
             int rounds) {
    reference();
    measured();
    std::vector<Time> references, results;
    for (int i = 0; i < rounds; ++i) {
        references.push_back(reference());
        results.push_back(measured());
    }
    print(referenceName, median(references), name, median(results));
}

}  // namespace sidebyside
