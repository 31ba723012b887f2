#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

// Returns whether to play the day: if the environment variable BAD_DAYS is "all" or a part of the day's name, or, if it
// isn't set, if the day is one of `usual`.
bool isChosen(const std::string& day, std::span<const std::string_view> usual);

// Plays days in parallel, each in its own process and with its own folder for the results.
class ManyDays {
public:
    ManyDays();
    ManyDays(const ManyDays&) = delete;
    ManyDays& operator=(const ManyDays&) = delete;
    ~ManyDays();

    // Plays days 0 to count - 1, as many at a time as there are processors. The calling process must not have threads,
    // since it forks.
    void play(size_t count, const std::function<void(size_t)>& day) const;
    // The day's folder, with a slash at the end. Its file "printed" holds the day's standard output, such as test
    // failures.
    std::string folderOf(size_t day) const { return folder + "/" + std::to_string(day) + "/"; }

private:
    std::string folder;
};
