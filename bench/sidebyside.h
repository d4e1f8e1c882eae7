#pragma once

#include <time.h>

#include <algorithm>
#include <cstdio>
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
    const Time base = median(references);
    const Time result = median(results);
    std::printf("%-24s%8s%14s\n", "", "clock", "processor");
    std::printf("%-24s%5.1f ms%11.1f ms\n", referenceName, base.clock * 1e3, base.processor * 1e3);
    std::printf("%-24s%5.1f ms%11.1f ms\n", name, result.clock * 1e3, result.processor * 1e3);
    std::printf("%-24s%8.2f%14.2f\n\n", "ratio", result.clock / base.clock,
                result.processor / base.processor);
}

}  // namespace sidebyside
