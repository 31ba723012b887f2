#pragma once

// Answers a tap on what is not to be had, so that nobody taps a second time.
void sayComingSoon();
