#include "app_core/content/EAppFeature.h"

std::string EAppFeature_toString(EAppFeature feature) {
    switch (feature) {
    case EAppFeature::SAGA_MAP:
        return "SAGA_MAP";
    case EAppFeature::WHATS_NEW:
        return "WHATS_NEW";
    case EAppFeature::REFERRAL:
        return "REFERRAL";
    case EAppFeature::FAME_SYSTEM:
        return "FAME_SYSTEM";
    case EAppFeature::INBOX:
        return "INBOX";
    case EAppFeature::QUEST:
        return "QUEST";
    case EAppFeature::BATTLE_PASS:
        return "BATTLE_PASS";
    }
    return "ENUM_NONDEFINED";
}
