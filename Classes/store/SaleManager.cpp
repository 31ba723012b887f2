/*
 * Decides which limited sale runs for the player and fetches the layouts for the sales.
 * checkAndTriggerSales() filters the sales, picks the one with the highest priority and stores its
 * start time. The queries work out from these stored times what is running, so there is no
 * separate list of active sales to keep in step. Downloads are independent of this, except that
 * the running sale goes first.
 */
#include "Classes/store/SaleManager.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"

namespace {

constexpr int64_t hour = 3600;
// Players with this many coins or fewer count as bankrupt.
constexpr int64_t bankruptcyThreshold = 20000;
// Players with this many gems or fewer count as out of gems.
constexpr int64_t fewGems = 1;
// Seconds after the first launch before the sale of the starter pack can start.
constexpr int64_t starterPackAge = 600;
// Seconds after the first launch before the pack for players who have never paid is offered.
constexpr int64_t nonSpenderAge = 48 * hour;
// Seconds after the first launch before any other sale can start.
constexpr int64_t usualAge = 660;
// Counted from the start of the last sale, not from its end.
constexpr int64_t pauseBetweenSales = 30;
constexpr int64_t downloadInterval = hour + 1;
// Priority for downloading the layouts of the running sale.
constexpr int32_t runningSalePriority = 30;
// Priority for downloading the layouts of all other sales.
constexpr int32_t otherSalePriority = 10;

// The player's state, read once per check so that all sales are judged by the same values.
struct Player {
    int64_t coins;
    int64_t gems;
    // Seconds since the first launch.
    int64_t age;
    bool isPayer;
};

// The pointers are borrowed from the items manager. Items of other classes are left out.
std::vector<SaleInAppItemV2*> allSales() {
    std::vector<SaleInAppItemV2*> sales;
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems()) {
        if (auto* sale = dynamic_cast<SaleInAppItemV2*>(item.get()))
            sales.push_back(sale);
    }
    return sales;
}

bool isOffered(const InAppItemV2* item) {
    return item->getValidatedByServer() && item->getIsActive();
}

// Highest priority first. Sales of equal priority keep the order they have in the manager.
void orderByPriority(std::vector<SaleInAppItemV2*>& sales) {
    std::ranges::stable_sort(sales, std::greater{}, &InAppItemV2::getSaleVisibilityPriority);
}

// Returns whether the sale suits the player, and whether enough time has passed since it last started for them.
bool mayStart(const SaleInAppItemV2* sale, const Player& player) {
    using enum EInAppType;
    const int64_t started = sale->getStartTime();
    const int64_t times = sale->getNumberOfTimesShown();
    // Measures from the start of the sale's last run, so the time it was running counts as rest.
    const auto restedFor = [&](int64_t seconds) { return GameClock::secondsSince(started) >= seconds; };
    const bool isOldEnough = player.age >= usualAge;
    switch (sale->getType()) {
    case STARTER_PACK:
        // Starts only once, since a stored start time rules it out from then on.
        return player.age >= starterPackAge && started == -1 && !player.isPayer;
    case NON_SPENDER_PACK:
        // The count is raised after each start, so 0 to 3 earlier starts pass and the pack can
        // start four times at most.
        return player.age >= nonSpenderAge && restedFor(9 * hour) && !player.isPayer && times <= 3;
    case BANKRUPTCY_SALE:
        return isOldEnough && restedFor(24 * hour) && player.coins <= bankruptcyThreshold;
    case ONCE_BETWEEN_TIME:
        // Once per sale period: a start before the current period began belongs to an earlier one
        // and doesn't count.
        return isOldEnough && (started == -1 || started < sale->getSaleStartTime());
    case KING_SALE:
        // Payers can get this again and again. Others get it twice at most.
        return isOldEnough && restedFor(9 * hour) && (player.isPayer || times <= 1);
    case GEMS_SALE_1:
    case GEMS_SALE_2:
        return isOldEnough && restedFor(9 * hour) && player.gems <= fewGems;
    default:
        // Sales of other types never start by themselves.
        return false;
    }
}

} // namespace

SaleManager& SaleManager::getInstance() {
    static SaleManager instance;
    return instance;
}

// If the server's time is unknown, the remaining time is -1 and no sale counts as active.
std::vector<SaleInAppItemV2*> SaleManager::getActiveSaleItems() const {
    auto sales = allSales();
    std::erase_if(
        sales, [](const SaleInAppItemV2* sale) { return !isOffered(sale) || sale->getRemainingTimeInSeconds() <= 0; });
    return sales;
}

// Takes the first in the manager's order, without regard to priority.
SaleInAppItemV2* SaleManager::getOneActiveSale() const {
    const auto sales = getActiveSaleItems();
    return sales.empty() ? nullptr : sales.front();
}

// Finds the running sale that is set against the given product, or null. Only sales of type
// ONCE_BETWEEN_TIME are considered.
SaleInAppItemV2* SaleManager::getActiveSaleAgainst(const std::string& productId) const {
    const auto sales = getActiveSaleItems();
    const auto found = std::ranges::find_if(sales, [&](const SaleInAppItemV2* sale) {
        return sale->getType() == EInAppType::ONCE_BETWEEN_TIME && sale->getSaleAgainstProductId1() == productId;
    });
    return found == sales.end() ? nullptr : *found;
}

// Returns the latest start time of all sales, offered or not, or -1 if none has ever started.
int64_t SaleManager::getLastTimeAnySaleSeen() const {
    int64_t last = -1;
    for (const SaleInAppItemV2* sale : allSales())
        last = std::max(last, sale->getStartTime());
    return last;
}

// Checks the period set for the sale itself, not the player's own run of it, which
// getRemainingTimeInSeconds() covers. Returns false for null and while the server's time is
// unknown.
bool SaleManager::isSaleDurationValidWRTCurrentTime(const InAppItemV2* sale) const {
    return sale && GameClock::isServerTimeKnown() && GameClock::now() > sale->getSaleStartTime() &&
           !GameClock::isOver(sale->getSaleEndTime());
}

void SaleManager::checkAndTriggerSales(int) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t firstLaunch = preferences.getFirstLaunchServerTimeStamp();
    // Without both times the player's age can't be worked out. A running sale blocks any other, so
    // at most one is started at a time.
    if (!GameClock::isServerTimeKnown() || firstLaunch < 0 || getOneActiveSale())
        return;
    // The value -1 means that no sale has started yet, so there is nothing to wait for.
    if (const int64_t last = getLastTimeAnySaleSeen(); last > 0 && GameClock::secondsSince(last) < pauseBetweenSales)
        return;

    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const Player player{wallet.getUserBalance(ECurrency::COIN), wallet.getUserBalance(ECurrency::GEMS),
                        GameClock::secondsSince(firstLaunch), preferences.getIsUserPayer()};
    auto sales = allSales();
    std::erase_if(sales, [&](const SaleInAppItemV2* sale) {
        return !isOffered(sale) || !isSaleDurationValidWRTCurrentTime(sale) || !mayStart(sale, player);
    });
    if (sales.empty())
        return;
    orderByPriority(sales);
    const GameUserPreferences::OneWrite write;
    // The two changes belong together: the start time makes the sale active, and the count feeds
    // the limits in mayStart().
    sales.front()->setStartTime(GameClock::now());
    sales.front()->incrementNumberOfTimesShown();
}

// Steps through all sales by priority, one per call, without checking whether they suit the
// player. With three sales, three calls start one each, the next call only stops the last, and
// then it begins again.
void SaleManager::test_checkAndTriggerSales(int) {
    if (!GameClock::isServerTimeKnown())
        return;
    auto sales = allSales();
    orderByPriority(sales);
    const GameUserPreferences::OneWrite write;
    // Stops every sale, so that only the one started below is running.
    for (SaleInAppItemV2* sale : sales)
        sale->setStartTime(-1);
    if (nextTestSale < sales.size())
        sales[nextTestSale++]->setStartTime(GameClock::now());
    else
        nextTestSale = 0;
}

void SaleManager::initializeSaleAssetDownload() {
    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    // May be null, in which case all sales get the lower priority.
    const SaleInAppItemV2* running = getOneActiveSale();
    for (const SaleInAppItemV2* sale : allSales()) {
        // A sale needs both addresses, one for the version and one for the archive.
        if (!isOffered(sale) || sale->getAssetsZIPURL().empty() || sale->getAssetsVersionURL().empty())
            continue;
        queue.checkAndAddTask(AssetDownloadTask::create(sale->getDownloadUniqueID(), EAssetDownloadType::IMAGES,
                                                        sale == running ? runningSalePriority : otherSalePriority,
                                                        sale->getAssetsVersionURL(), sale->getAssetsZIPURL(),
                                                        sale->getAssetsLocalStoragePath()));
    }
    queue.checkAndStartNewDownload();
}

// Queues the downloads again only if the last time was at least 3601 seconds ago.
void SaleManager::checkAndRestartAssetDownloads() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (preferences.getTimeFromLastSaleDownloadInit() < downloadInterval)
        return;
    preferences.setPreviousSaleDownloadInitTimeToNow();
    initializeSaleAssetDownload();
}

// Returns false for null and for items that aren't sales.
bool SaleManager::isDownloading(const InAppItemV2* item) const {
    const auto* sale = dynamic_cast<const SaleInAppItemV2*>(item);
    return sale && AssetDownloadQueueV2::inst().isDownloading(sale->getDownloadUniqueID(), true);
}

bool SaleManager::areSaleAssetsReady(const InAppItemV2* item) const {
    const auto* sale = dynamic_cast<const SaleInAppItemV2*>(item);
    // Existing files aren't enough, because they may be there while a download is still replacing
    // them. Both layouts are needed, the popup's and the icon's.
    return sale && !isDownloading(sale) && engine::files::exists(sale->getPopupCSBFilePath()) &&
           engine::files::exists(sale->getIconCSBFilePath());
}
