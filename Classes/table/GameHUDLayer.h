#pragma once

#include "Classes/table/BaseHUDLayer.h"

#include <array>
#include <functional>
#include <optional>

class BuyInSettingsPopup;
class VADGameStateClass;
class VADHandClass;

// Base class of the games' own HUDs. It contains what all games need: a sign while the server looks for other players,
// buy-ins after a bankruptcy, phrases after a round, and the end of a tournament.
class GameHUDLayer : public BaseHUDLayer {
public:
    // Texts that the chat buttons offer, from bottom to top.
    using Phrases = std::array<const char*, 4>;

    void onEnter() override;
    void update(float dt) override;
    // The common HUD handles the back key.
    void onKeyReleased(int, engine::KeyEvent*) override {}

    // If the room waits for a buy-in, asks the player for the amount, or offers chips for sale if they have too few.
    void checkAndShowBuyIn() override;
    void onBankruptcyNotice() override;
    void onRoomRankingMsgFromServer(int rank, int64_t prize, int unused) override;

    GameHUDLayer();

protected:
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;

    ~GameHUDLayer() override;

    // The displayed state and the player's own hand. Both can be null.
    struct View {
        StatePtr state;
        HandPtr own;
    };
    View look() const;

    // Buy-ins after a bankruptcy. Each bankruptcy allows only one: the room repeats its notice whenever somebody runs
    // out of chips, and a second buy-in would be taken from the wallet although the room refuses it.

    // Returns the limit for a seat: players with this many chips or fewer don't get one.
    virtual int64_t getBrokeLimit() const;
    // Buys in without asking if the player's settings allow it. Returns false if the player must be asked.
    virtual bool checkAndDoAutoBuyIn();
    // Overridden by games that have to react to a buy-in. Called after each.
    virtual void onBoughtIn() {}
    // Returns whether the room waits for a buy-in and no popup asks for one yet.
    bool canAnswerBankruptcy() const;
    // Returns the smallest buy-in for which the room gives the player a seat again.
    int64_t getLeastBuyIn() const;
    static int64_t getChipsOutside();
    bool buyIn(int64_t amount);
    // Buys in without asking, and shows a message about it.
    bool buyInByItself(int64_t amount);
    void tellNextRound();
    void offerPurchase(int64_t chips, int64_t needed);
    // Called if the player can't get any chips at the table. Tells them to come back with more.
    void sendToLobby();

    // Returns the gems for a place in a tournament, which are paid in addition to chips.
    virtual int64_t getGemsForPlace(int) const { return 0; }

    // Call it whenever the menu for the player's turn is refreshed, with the start of the turn, or nothing if it isn't
    // theirs. After a frozen connection, the player's next turn can follow immediately, with other prices on the same
    // buttons. Touches that have already begun are then cancelled.
    void noteOwnTurn(std::optional<int64_t> start, std::initializer_list<engine::Button*> buttons);
    // Returns whether the prices have changed in this way, or a popup above them has closed automatically, so recently
    // that the player can't have noticed.
    bool arePricesTooNew() const;

    // Returns false while the chat buttons move. Their phrases can't be replaced then.
    bool canOfferPhrases() const;
    void offerPhrases(const Phrases& phrases);
    // Offers a button with which the player can like the winners. Does nothing if the player is one of them.
    void offerLikes(const std::vector<HandPtr>& winners);

private:
    void answerBankruptcy();
    void takeBackLostBuyIn();
    void onBuyInSettingPopupOKClicked(BuyInSettingsPopup* popup);

    // True if the room has reported that the player is out of chips, and they haven't bought in since.
    bool buyInDue = false;
    // Amount of the last buy-in, or 0 once the player has a seat again. Until then, notices from the room refer to the
    // old bankruptcy and are ignored.
    int64_t boughtIn = 0;
    // The server's record of the player at the time of the last buy-in.
    std::shared_ptr<ClientInfo> recordAtBuyIn;
    engine::RefPtr<BuyInSettingsPopup> buyInPopup;
    bool roomRankingShown = false;

    // The player's last turn, whether it's still shown, and until when it was.
    int64_t ownTurnStart = 0;
    bool isOwnTurnShown = false;
    int64_t ownTurnSeenMicros = 0;
    // When other prices appeared on the buttons without a pause.
    std::optional<int64_t> newPricesMicros;
};
