#include "app_core/ui_core/UpperEdge.h"

#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/app/CatchUp.h"

namespace {

constexpr const char* edgeName = "upper_edge";

// A pause between two messages, in which the first one fades out.
constexpr float pauseSeconds = 1;

// How often take() has been called.
int replacements = 0;

bool isPopupOpen() {
    const PopupManager* popups = PopupManager::getInstance();
    return popups && popups->getTopPopup();
}

} // namespace

UpperEdge* UpperEdge::ofScene() {
    BaseSceneManager* screens = BaseSceneManager::getInst();
    engine::Node* scene = screens ? screens->getScene() : nullptr;
    if (!scene)
        return nullptr;
    if (engine::Node* known = scene->child(edgeName))
        return static_cast<UpperEdge*>(known);
    const auto edge = engine::makeAndInit<UpperEdge>();
    edge->setName(edgeName);
    edge->startUpdates();
    scene->addChild(edge);
    return edge.get();
}

void UpperEdge::take(float seconds) {
    ++replacements;
    if (UpperEdge* edge = ofScene())
        edge->takenSeconds = std::max(edge->takenSeconds, seconds + pauseSeconds);
}

void UpperEdge::whenFree(engine::Node* asking, EKind kind, float seconds, std::function<void()> show,
                         float newsSeconds) {
    UpperEdge* edge = ofScene();
    if (!edge || !asking || !show)
        return;
    const auto next = std::find_if(edge->waiting.begin(), edge->waiting.end(),
                                   [kind](const Waiting& other) { return other.kind > kind; });
    edge->waiting.insert(next, {engine::RefPtr(asking), kind, seconds, std::move(show), newsSeconds});
}

void UpperEdge::hideBelowPopups(engine::Node& message) {
    message.every(0, "below_popups", [&message, before = replacements](float) {
        const UpperEdge* edge = ofScene();
        message.setVisible(!isPopupOpen() && (replacements == before || !edge || edge->takenSeconds == 0));
    });
}

void UpperEdge::update(float dt) {
    takenSeconds = std::max(takenSeconds - dt, 0.0f);
    for (Waiting& one : waiting)
        one.newsSeconds -= dt;
    std::erase_if(waiting, [](const Waiting& one) { return !one.asking->isRunning() || one.newsSeconds < 0; });
    // While a table catches up with missed time, nothing is drawn, so nobody would see a message. Show only those about
    // events at the table, and let the others wait.
    const bool isSeen = !engine::CatchUp::isRunning();
    if (takenSeconds == 0 && !waiting.empty() && waiting.front().due &&
        (waiting.front().kind == TABLE || (isSeen && !isPopupOpen()))) {
        const Waiting next = std::move(waiting.front());
        waiting.erase(waiting.begin());
        takenSeconds = next.seconds + pauseSeconds;
        next.show();
    }
    for (Waiting& one : waiting)
        one.due = true;
}

// Waiting messages keep the nodes that asked for them alive. These may own this scene, or be the scene itself, so drop
// the messages to avoid a reference cycle.
void UpperEdge::onExit() {
    waiting.clear();
    Node::onExit();
}
