#include "desktop/JavaSide.h"

#include "desktop/java/Answers.h"

namespace desktop {

void answerForJava() {
    answerForDevice();
    answerForSharing();
    answerForPhone();
    answerForBilling();
    answerForSocialLogin();
}

} // namespace desktop
