#pragma once

#include "backend/Endpoint.h"
#include "backend/Records.h"

#include <span>

namespace backend {

// The endpoints of each subsystem are in a file of their own. Add a new file here and in Endpoints.cpp.
std::span<const Endpoint> coreEndpoints();
std::span<const Endpoint> accountEndpoints();
std::span<const Endpoint> storeEndpoints();
std::span<const Endpoint> socialEndpoints();
std::span<const Endpoint> referralEndpoints();
std::span<const Endpoint> rankingEndpoints();
std::span<const Endpoint> worldTourEndpoints();
std::span<const Endpoint> platformEndpoints();
std::span<const Endpoint> qaEndpoints();

const std::vector<const Endpoint*>& allEndpoints();

// Wraps an endpoint that changes records, see Records::inOneWrite(). Don't wrap one that asks the running game: it may
// be waiting for the records itself.
template <Reply (*endpoint)(const Call&)>
Reply inOneWrite(const Call& call) {
    Reply reply;
    call.records.inOneWrite([&] { reply = endpoint(call); });
    return reply;
}

// Copies the friends whom the caller has invited from an old account to the one on their new phone, with the rewards.
// If they haven't collected a reward yet, they get it on the new phone.
void takeOverInvitations(const Call& call, int64_t oldAccount);

// Returns the text as a JSON string, with quotes.
std::string jsonText(const std::string& text);
// Joins values that are already written as JSON to an array.
std::string jsonArray(const std::vector<std::string>& elements);

} // namespace backend
