#pragma once

#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/InsufficientBalanceError.h"

#include <functional>
#include <map>
#include <optional>

enum class ECurrencySource : int32_t;

// Optional details of a reward, for the code that shows it and for the server.
struct ClaimDetails {
    using OfBox = std::map<std::string, std::string>;

    // The part of the chips that comes from fame level and battle pass bonuses.
    int64_t extraBonus = 0;
    // Where a treasure box comes from, such as the level of the battle pass. Passed to the BoxOpener.
    OfBox ofBox{};
    // Additional values that are sent to the server with each changed balance.
    std::map<std::string, std::string> forServer{};
};

// Pays prizes to the player and deducts costs. A prize may be null. Main thread only.
class GenericPrizeClaimHelper {
public:
    // Records in the preferences that a reward was claimed. Returns false if it was already recorded.
    using Mark = std::function<bool()>;
    // Pays the contents of a treasure box and shows them to the player.
    using BoxOpener = std::function<void(int32_t boxId, ECurrencySource source, const ClaimDetails::OfBox& details)>;

    // Use this to pay a reward that may be claimed only once. The mark and all prizes are saved atomically, so the
    // player gets the reward exactly once even if the app is killed. Returns the prizes that were paid, or nullopt if
    // the reward was already claimed.
    static std::optional<GenericPrize::Prizes> claimOnce(const Mark& mark, const GenericPrize::Prizes& prizes,
                                                         ECurrencySource source, const ClaimDetails& details = {});
    // Returns a Mark that records the claim in this boolean preference.
    static Mark flag(std::string_view key);

    // Pays a prize without recording that it was claimed.
    static void claimPrize(const std::shared_ptr<GenericPrize>& prize, ECurrencySource source);
    // Pays the prizes atomically: if the app is killed, the player gets all or none.
    static void claimPrizeMultiple(const GenericPrize::Prizes& prizes, ECurrencySource source,
                                   const ClaimDetails& details = {});
    // Until this is set, treasure boxes aren't paid.
    static void setBoxOpener(BoxOpener opener);

    // Returns the first currency of which the player has too little, and the missing amount. Costs in the same currency
    // are added up. Prizes that aren't currencies are ignored.
    static InsufficientBalanceError checkSufficientBalance(const std::shared_ptr<GenericPrize>& prize);
    static InsufficientBalanceError checkSufficientBalanceMultiple(const GenericPrize::Prizes& prizes);
    // Deducts the whole cost, or nothing if it returns an error.
    static InsufficientBalanceError deductCost(const std::shared_ptr<GenericPrize>& prize);
    static InsufficientBalanceError deductCostMultiple(const GenericPrize::Prizes& prizes);
};
