#pragma once

#include <map>
#include <string>

// The parameters in the query of an address, each name once. Values are kept as they are and encoded when the query is
// built.
class URLParams {
public:
    // Replaces an earlier value; an empty name is ignored.
    void addParam(const std::string& name, const std::string& value);

    // "a=1&b=x%20y", in the order of the names.
    std::string getString() const;

private:
    std::map<std::string, std::string> params;
};
