/*
 * Supplies a minimal popup for tests. create() stores the path before it calls init(), because
 * getCSBFilePath() answers from that field, and it returns null if init() fails.
 */
#pragma once

#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

// A small popup with one button, which counts its clicks.
class TestPopup : public SlideInPopup {
public:
    static engine::RefPtr<TestPopup> create(const std::string& path = frame()) {
        const auto popup = engine::make<TestPopup>();
        popup->path = path;
        return popup->init() ? popup : nullptr;
    }
    static std::string frame() {
        return ScreenRig::file(
            "csd_resources/test_popup.csb",
            R"({ "root": { "name": "root", "scene": "frames/popup_small.csb", "children": [ { "name": "bg",
            "children": [ { "type": "Button", "name": "go", "position": [100, 100], "image": "ui/golden_coin.png" } ] } ] } })");
    }

    std::string getCSBFilePath() override { return path; }
    void extractElementsFromCSB() override { attachButton("go", 5); }
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return specs; }
    void click(engine::Widget* sender, engine::ETouchPhase phase) override {
        // Tag 5 is the one that extractElementsFromCSB() gave to the go button. A null sender is
        // passed on without being counted.
        if (sender && sender->tag() == 5)
            ++clicks;
        SlideInPopup::click(sender, phase);
    }

    // Members are initialised in order of declaration, so path must stay above specs, whose
    // initialiser reads it.
    std::string path;
    AnimationCSBSpecs specs{path, "center_pop_in", "center_pop_out"};
    int clicks = 0;
};
