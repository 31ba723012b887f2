#pragma once

#include <map>
#include <string>
#include <vector>

// The header fields of a request, each name once. Names are case-sensitive.
class HTTPHeader {
public:
    // Replaces an earlier value; an empty name is ignored.
    void addHeaderField(const std::string& name, const std::string& value);
    // The other's values win.
    void merge(const HTTPHeader& other);

    // "name: value", in the order of the names.
    std::vector<std::string> toLines() const;
    std::string toString() const;

private:
    std::map<std::string, std::string> fields;
};
