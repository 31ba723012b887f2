#include "Classes/platform/PlayAgeSignalUIHelper.h"

// Age signals are missing: nobody is kept out.

void PlayAgeSignalUIHelper::checkAndShowGameBlockPopup() {}
