#pragma once

// How Utils writes short amounts of the Indian system: "2 Lakh", or as Hindi has it. Any thread may ask for amounts.
namespace AmountWords {

void setHindi(bool isHindi);

} // namespace AmountWords
