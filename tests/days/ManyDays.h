#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

// Whether the variable BAD_DAYS asks for the day: "all", or a part of its name. Without it the usual ones are played.
bool isChosen(const std::string& day, std::span<const std::string_view> usual);

// Days that are played at once, each in a process of its own with a folder for what it leaves behind.
class ManyDays {
public:
    ManyDays();
    ManyDays(const ManyDays&) = delete;
    ManyDays& operator=(const ManyDays&) = delete;
    ~ManyDays();

    // As many at once as there are processors. This process must have no threads.
    void play(size_t count, const std::function<void(size_t)>& day) const;
    // Ends with a slash. "printed" holds what the day has complained about.
    std::string folderOf(size_t day) const { return folder + "/" + std::to_string(day) + "/"; }

private:
    std::string folder;
};
