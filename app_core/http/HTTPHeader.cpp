/*
 * Collects header fields in a map, where a name that is set again replaces its old value, and
 * writes them out as text.
 */
#include "app_core/http/HTTPHeader.h"

#include "app_core/text/Utils.h"

void HTTPHeader::addHeaderField(const std::string& name, const std::string& value) {
    if (!name.empty())
        fields[name] = value;
}

void HTTPHeader::merge(const HTTPHeader& other) {
    // Empty names can't occur here, because addHeaderField() rejects them.
    for (const auto& [name, value] : other.fields)
        fields[name] = value;
}

std::vector<std::string> HTTPHeader::toLines() const {
    std::vector<std::string> lines;
    for (const auto& [name, value] : fields)
        lines.push_back(name + ": " + value);
    return lines;
}

std::string HTTPHeader::toString() const {
    return Utils::join(toLines(), "\n");
}
