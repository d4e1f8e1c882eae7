#pragma once

#include <map>
#include <string>

/// Leaves a report when the process dies of a fault: a folder with the annotations, the signal and the stack
/// of the thread that had it, and copies of the logs.
namespace Ov::CrashReporter {

inline constexpr const char* annotationsFile = "annotations.txt";  ///< a line for each: key=value
inline constexpr const char* causeFile = "crash.txt";

struct Setup {
    std::string folder;  ///< exists
    std::map<std::string, std::string> annotations{};
    std::map<std::string, std::string> attachments{};  ///< paths by the names of their copies
};

/// Once, on the main thread, before there are others.
bool start(const Setup& setup);

/// Gives the calling thread room for the reporter, so that running out of stack leaves a report too. Each of
/// our threads calls it first.
void prepareThread();

/// Leaves a report of an error that the program survives. Only the first of a run does.
void reportSurvivedError(const std::string& text);

}  // namespace Ov::CrashReporter
