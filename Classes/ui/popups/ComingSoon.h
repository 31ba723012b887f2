#pragma once

// Says "Coming Soon" after a tap on something that isn't available, so that nobody taps a second time.
void sayComingSoon();
