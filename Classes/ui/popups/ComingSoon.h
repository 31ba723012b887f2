#pragma once

// Answers a tap on what is not built yet, so that nobody taps a second time.
void sayComingSoon();
