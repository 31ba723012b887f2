#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <map>
#include <memory>
#include <span>
#include <string>

// The panel for testers: each button brings about at once what a player waits for or works for. It opens only while the
// testers' mode is on.
class QAInterfacePopup : public SlideInPopup {
public:
    static engine::RefPtr<QAInterfacePopup> show();

    std::string getCSBFilePath() override { return "csd_resources/QAInterfacePopup.csb"; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void setInAndOutPositions() override;
    void onSlideInComplete() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Each asks for a text. The next test download, or the next test popup, goes by it.
    static void showInputForDownloadIPAddress();
    static void showInputForDownloadPort();
    static void showInputForTestPopup();
    static void showTestPopup();

    // Shows what the game keeps on this device, as plain text.
    void showTextPopup();
    // The texts of long files come in pages.
    static std::string getPageContent(const std::string& text, int32_t page);
    static void printCDNConfigFilesToLogs();

private:
    struct Action {
        const char* button;
        void (*run)(QAInterfacePopup& panel);
        // Nobody else hears of the click.
        bool endsThere = false;
    };
    static std::span<const Action> actions();
    void fakeAgeSignal();

    void addFakeAgeSignalButton();
    void arrangeTestPanels();
    void showTestRewards();
    void addZoomLayer();

    // A viewer may outlive the panel, and another one goes on where it was.
    struct ViewerPlace {
        int32_t file = 0;
        int32_t page = 0;
    };
    std::shared_ptr<ViewerPlace> viewerPlace = std::make_shared<ViewerPlace>();
    std::map<engine::Widget*, const Action*> actionsByButton;
    size_t nextAgeSignal = 0;
};
