/*
 * Defines the static signals, so that the code that emits them and the code that listens share one
 * object without knowing each other. Those starting with "set" pass a state, while the others just
 * report a tap.
 */
#include "Classes/table/AppSpecificSignalManager.h"

Signal<void()> AppSpecificSignalManager::onHUDInfoClick;
Signal<void()> AppSpecificSignalManager::onHUDHandRankingClick;
Signal<void()> AppSpecificSignalManager::onHUDFriendsButtonClick;
Signal<void()> AppSpecificSignalManager::onHUDHistoryButtonClick;
Signal<void(bool visible)> AppSpecificSignalManager::setHistoryButtonVisible;
Signal<void(bool visible)> AppSpecificSignalManager::setHistoryPointerVisible;
Signal<void(bool visible)> AppSpecificSignalManager::setFriendNotificationVisible;
Signal<void()> AppSpecificSignalManager::onHUDChatClick;
Signal<void()> AppSpecificSignalManager::onHUDHintButonClick;
