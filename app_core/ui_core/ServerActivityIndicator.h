#pragma once

#include "app_core/ui_core/Popup.h"

class ActivityIndicatorNode;
class RestAPIDataState;

// A spinner that waits for one type of data from the backend. It closes automatically and reports what came first:
// data, an error or the timeout. The back key is ignored.
class ServerActivityIndicator : public Popup {
public:
    enum class RESULT : int32_t { DATA_READY = 0, DATA_ERROR = 1, TIMED_OUT = 2 };
    using ResultFn = std::function<void(ServerActivityIndicator*, RESULT)>;

    // `dataType` is a RestAPIDataState::EDATATYPE. The second overload has its own timeout, in seconds. Both replace
    // the indicator that is shown, if any.
    static engine::RefPtr<ServerActivityIndicator> show(int32_t dataType, const std::string& text, ResultFn onResult);
    static engine::RefPtr<ServerActivityIndicator> show(int32_t dataType, const std::string& text, float timeout,
                                                        ResultFn onResult);
    // Closes the indicator without reporting a result.
    static void hide();
    static engine::RefPtr<ServerActivityIndicator> create(int32_t dataType, const std::string& text, float timeout,
                                                          ResultFn onResult);

    void startSpin();
    void stopSpin();
    void setStatusText(const std::string&) {}

    void onKeyReleased(int key, engine::KeyEvent* event) override;
    void close(bool playSound) override;
    virtual void onRelevantServerResponse(const RestAPIDataState& state);

protected:
    ~ServerActivityIndicator() override;
    void dropCallbacks() override;

private:
    void finish(RESULT outcome);

    ActivityIndicatorNode* ring = nullptr;
    int32_t dataType = 0;
    // False once the result is reported or the indicator leaves the scene.
    bool waiting = false;
    ResultFn result;
};
