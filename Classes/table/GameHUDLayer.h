#pragma once

#include "Classes/table/BaseHUDLayer.h"

#include <array>
#include <functional>

class BuyInSettingsPopup;
class VADGameStateClass;
class VADHandClass;

// What a player needs at every table beside the game's own buttons: a sign while others are looked for, new chips when
// his are gone, something to say after a round, and the way out when a tournament is over. The games' HUDs derive from
// it and say what differs.
class GameHUDLayer : public BaseHUDLayer {
public:
    // For the chat buttons, from the lowest up.
    using Phrases = std::array<const char*, 4>;

    void onEnter() override;
    void update(float dt) override;
    // The common HUD answers the back key.
    void onKeyReleased(int, engine::KeyEvent*) override {}

    // Asks for the amount of a buy-in, when one is due, or offers new chips.
    void checkAndShowBuyIn() override;
    void onBankruptcyNotice() override;
    void onRoomRankingMsgFromServer(int rank, int64_t prize, int unused) override;

    GameHUDLayer();

protected:
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;

    ~GameHUDLayer() override;

    // The table as it shows, with the player's own hand. Both may be missing.
    struct View {
        StatePtr state;
        HandPtr own;
    };
    View look() const;

    // New chips for a player who has lost his. Each bankruptcy leads to one buy-in at most: the room repeats its notice
    // whenever somebody goes broke, and what it refuses would be taken from the wallet again.
    //
    // Who has no more than this gets no seat.
    virtual int64_t getBrokeLimit() const;
    // Without a question. False when the player has to be asked.
    virtual bool checkAndDoAutoBuyIn();
    // The player has new chips at the table.
    virtual void onBoughtIn() {}
    // The room waits for a buy-in, and nothing that asks for one is open.
    bool canAnswerBankruptcy() const;
    // The smallest buy-in for which the room gives the player a seat again.
    int64_t getLeastBuyIn() const;
    static int64_t getChipsOutside();
    bool buyIn(int64_t amount);
    // Without a question, so a line says it.
    bool buyInByItself(int64_t amount);
    void tellNextRound();
    void offerPurchase(int64_t chips, int64_t needed);
    // There is no way to new chips here.
    void sendToLobby();

    // What a place in a tournament pays besides chips.
    virtual int64_t getGemsForPlace(int) const { return 0; }

    // They slide in on the chat buttons. Not while those move.
    bool canOfferPhrases() const;
    void offerPhrases(const Phrases& phrases);
    // Lets the player like those hands' owners, unless he is one of them.
    void offerLikes(const std::vector<HandPtr>& winners);

private:
    void answerBankruptcy();
    void takeBackLostBuyIn();
    void onBuyInSettingPopupOKClicked(BuyInSettingsPopup* popup);

    // The room has said that the player is out of chips, and he has not bought any since.
    bool buyInDue = false;
    // What he has bought, until he has his seat. What the room says meanwhile belongs to the old bankruptcy.
    int64_t boughtIn = 0;
    // How the server knew him then.
    std::shared_ptr<ClientInfo> recordAtBuyIn;
    engine::RefPtr<BuyInSettingsPopup> buyInPopup;
    bool roomRankingShown = false;
};
