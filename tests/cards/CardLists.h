#pragma once

#include "Classes/cards/VADHandClass.h"
#include "engine/core/Core.h"

#include <sstream>

// Cards as people write them, for tests: "Ah Ts 7000", ids for what is no card of the deck.
inline VADHandClass::CardSet cards(const std::string& text) {
    VADHandClass::CardSet list;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        const size_t rank = std::string("A23456789TJQK").find(word[0]);
        const size_t suit = word.size() == 2 ? std::string("cdhs").find(word[1]) : std::string::npos;
        const int id = suit == std::string::npos ? std::stoi(word) : static_cast<int>(suit * 13 + rank + 1);
        list.push_back(std::make_shared<VadCardClass>(id));
    }
    return list;
}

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

// Always draws the same number, and takes no seed.
class ConstantRandom : public engine::RandomSource {
public:
    explicit ConstantRandom(int32_t number) : value(number) { engine::setRandom(this); }
    ~ConstantRandom() override { engine::setRandom(nullptr); }
    int32_t random31() override { return value; }
    void seed(uint32_t) override {}

private:
    int32_t value;
};
