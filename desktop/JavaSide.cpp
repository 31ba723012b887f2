/*
 * Sets up the simulated Java answers in groups, passing on the phone's consent, age and
 * notification values.
 */
#include "desktop/JavaSide.h"

#include "desktop/java/Answers.h"

namespace desktop {

void answerForJava(const PhoneAnswers& phone) {
    answerForDevice();
    answerForSharing();
    answerForPhone(phone.needsConsent);
    answerForAgeSignals(phone.age);
    answerForNotifications(phone.mayNotify);
    answerForBilling();
    answerForSocialLogin();
}

} // namespace desktop
