/*
 * Tells the player that chips or gems have run out and runs the caller's callback if the answer is
 * yes.
 */
#include "Classes/store/LowMoneyPopup.h"

#include "Classes/ui/FreeGifts.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

void LowMoneyPopup::show(ECurrency missing, std::function<void()> openShop) {
    // Anything but COIN gets the title, text and picture for gems. Only the note depends on the
    // exact currency.
    const bool areChips = missing == ECurrency::COIN;
    zvui::GenericTwoButtonPopupV2::show({.title = areChips ? "Not enough Chips!" : "Not enough Gems!",
                                         .text = areChips ? "You are out of Chips. Visit the Shop to get some more!"
                                                          : "You are out of Gems. Visit the Shop to get some more!",
                                         .left = "YES",
                                         .right = "NO",
                                         .picture = areChips ? "no_chips.png" : "no_gems.png",
                                         .note = FreeGifts::describe(missing)},
                                        [openShop = std::move(openShop)](engine::Widget* button) {
                                            // A null button or any other button doesn't run the
                                            // callback. openShop must not be empty, since calling
                                            // an empty std::function throws.
                                            if (button && button->tag() == zvui::PopupButton::LEFT)
                                                openShop();
                                        });
}
