#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <map>
#include <memory>
#include <span>
#include <string>

// The panel for testers. Its buttons immediately do things for which players have to wait or work. It only opens if the
// QA interface is enabled.
class QAInterfacePopup : public SlideInPopup {
public:
    static engine::RefPtr<QAInterfacePopup> show();

    std::string getCSBFilePath() override { return "csd_resources/QAInterfacePopup.csb"; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void setInAndOutPositions() override;
    void onSlideInComplete() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // The functions that begin with showInput ask the tester for a value. The next test download or test popup uses it.
    static void showInputForDownloadIPAddress();
    static void showInputForDownloadPort();
    static void showInputForTestPopup();
    static void showTestPopup();

    // Shows the files that the game keeps on this device, as plain text.
    void showTextPopup();
    // Returns a page of a long text. The first page is 0.
    static std::string getPageContent(const std::string& text, int32_t page);
    static void printCDNConfigFilesToLogs();

private:
    struct Action {
        const char* button;
        void (*run)(QAInterfacePopup& panel);
        // If true, the tap isn't passed on to SlideInPopup.
        bool endsThere = false;
    };
    static std::span<const Action> actions();
    void fakeAgeSignal();

    void addFakeAgeSignalButton();
    void arrangeTestPanels();
    void showTestRewards();
    void addZoomLayer();

    // The file and page that the tester has viewed last. The next viewer continues there. Shared with the viewer, which
    // can stay open after this panel is closed.
    struct ViewerPlace {
        int32_t file = 0;
        int32_t page = 0;
    };
    std::shared_ptr<ViewerPlace> viewerPlace = std::make_shared<ViewerPlace>();
    std::map<engine::Widget*, const Action*> actionsByButton;
    size_t nextAgeSignal = 0;
};
