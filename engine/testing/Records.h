#pragma once

#include "engine/testing/Testing.h"

// Recorded calls of sound and device functions, which tests read through Testing.h. Nothing is recorded outside of
// tests.
namespace engine::testing::records {

bool isOn();
void start();

void add(PlayedSound sound);
void soundStopped(int id);
void allSoundsStopped();
void shortSoundsStopped();
void add(JavaCall call);
void add(AnalyticsEvent event);
void addUserProperty(const std::string& key, const std::string& value);
void addOpenedUrl(const std::string& address);
void addVibration(float seconds);

} // namespace engine::testing::records
