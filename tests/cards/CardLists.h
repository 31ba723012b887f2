/*
 * Turns card lists into text or id vectors that one assertion can compare, and keeps the engine's
 * random numbers constant while a ConstantRandom object lives.
 */
#pragma once

#include "Classes/cards/CardGroups.h"
#include "engine/core/Core.h"

inline std::string textOf(const VADHandClass::CardSet& list) {
    std::string text;
    for (const auto& card : list)
        text += (text.empty() ? "" : " ") + card->getStringRepresentation();
    return text;
}

inline std::vector<int> idsOf(const VADHandClass::CardSet& list) {
    std::vector<int> ids;
    for (const auto& card : list)
        ids.push_back(card->id);
    return ids;
}

// A random source that always returns the same number and ignores seeds.
class ConstantRandom : public engine::RandomSource {
public:
    explicit ConstantRandom(int32_t number) : value(number) { engine::setRandom(this); }
    // Two such objects must not overlap in time, because this sets null and not the source that
    // was active before.
    ~ConstantRandom() override { engine::setRandom(nullptr); }
    int32_t random31() override { return value; }
    void seed(uint32_t) override {}

private:
    int32_t value;
};
