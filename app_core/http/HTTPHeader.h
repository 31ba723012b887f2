#pragma once

#include <map>
#include <string>
#include <vector>

// The header fields of a request, each name once. Names are case-sensitive.
class HTTPHeader {
public:
    // Replaces an earlier value. Does nothing if the name is empty.
    void addHeaderField(const std::string& name, const std::string& value);
    // Adds the fields of the other header, replacing existing values.
    void merge(const HTTPHeader& other);

    // Returns lines such as "name: value", sorted by name.
    std::vector<std::string> toLines() const;
    std::string toString() const;

private:
    std::map<std::string, std::string> fields;
};
