#pragma once

#include <map>
#include <string>

// The query parameters of an address, each name once. Values are encoded when the query is built.
class URLParams {
public:
    // Replaces an earlier value. Does nothing if the name is empty.
    void addParam(const std::string& name, const std::string& value);

    // Returns the query, such as "a=1&b=x%20y", sorted by name.
    std::string getString() const;

private:
    std::map<std::string, std::string> params;
};
