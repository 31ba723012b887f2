/*
 * Plays a friend who follows an invitation that the player shared. onShared() takes the code from
 * the text and stores a visit in a small file, and wait() checks that file until the visit is due.
 * Then three requests follow, each started by the answer to the one before: come() creates the
 * user, logIn() gets a token and enterCode() enters the code. The file is the only record of
 * progress, so resume() can continue a pending visit after a restart.
 */
#include "desktop/InvitedFriend.h"

#include "app_core/http/URLUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"

#include <fmt/format.h>

namespace desktop {

namespace {

constexpr int64_t travelTime = 30; // seconds until the friend comes
constexpr int64_t nextTry = 10;    // seconds until a failed visit is tried again
constexpr int64_t day = 24 * 60 * 60;

constexpr const char* codeInLink = "qv_referral_code=";
constexpr const char* names[] = {"Nora", "Ben", "Lina", "Tom", "Mia", "Sam", "Ella"};

int64_t now() {
    return engine::clock().wallMicros() / 1'000'000;
}

std::string file() {
    return engine::files::writablePath() + "invited_friend.txt";
}

using Answered = std::function<void(const engine::HttpResponse&)>;

// Sends one of the friend's requests. If it fails, the visit stays pending and is tried again.
void call(int method, const std::string& path, const std::string& token, const Answered& onAnswer) {
    const auto request = engine::make<engine::HttpRequest>();
    request->setMethod(method);
    request->setUrl(AppConfig::Ins().rest_server_base_url + path);
    if (!token.empty())
        request->setHeaders({"x-auth-token: " + token});
    request->setOnDone([onAnswer](engine::HttpClient*, engine::HttpResponse* response) {
        // Any other status ends the chain silently. wait() has already stored the time of the next
        // attempt, so nothing needs to be undone here.
        if (response->status() == 200)
            onAnswer(*response);
    });
    engine::http().send(request);
}

} // namespace

InvitedFriend& InvitedFriend::getInstance() {
    static InvitedFriend instance;
    return instance;
}

InvitedFriend::Visit InvitedFriend::read() {
    Visit visit;
    // The code ends at the first white space. If the shared text was "qv_referral_code=AB12 Join
    // me", the file contains all of "AB12 Join me", but only AB12 is read.
    std::istringstream(engine::files::readText(file())) >> visit.day >> visit.due >> visit.code;
    return visit;
}

void InvitedFriend::write(const Visit& visit) {
    engine::files::writeText(file(), fmt::format("{} {} {}\n", visit.day, visit.due, visit.code));
}

// Accepts one invitation per day, counted in whole days since 1970. At 1700000000 the day is 19675
// and the friend is due at 1700000030. A text without a code is ignored, and a visit of an earlier
// day is replaced.
void InvitedFriend::onShared(const std::string& text) {
    const size_t found = text.find(codeInLink);
    if (found == std::string::npos || read().day == now() / day)
        return;
    write({now() / day, now() + travelTime, text.substr(found + std::strlen(codeInLink))});
    resume();
}

void InvitedFriend::resume() {
    // Checks the due time first, so that isWaiting is set only if wait() really starts. The
    // exchange keeps a second call from starting another loop beside the first.
    if (read().due > 0 && !std::exchange(isWaiting, true))
        wait();
}

// Posts itself to the main thread again and again until the stored due time is 0.
void InvitedFriend::wait() {
    Visit visit = read();
    if (visit.due == 0) {
        isWaiting = false;
        return;
    }
    if (visit.due <= now()) {
        // Stored before the requests go out. Otherwise, the next round would find the visit still
        // due and send them again. If an attempt at 1700000030 fails, the next one comes at
        // 1700000040.
        visit.due = now() + nextTry;
        write(visit);
        come(visit);
    }
    engine::onMainThread([this] { wait(); });
}

void InvitedFriend::come(const Visit& visit) {
    // The name depends only on the day, so that all attempts use the same one.
    const char* name = names[static_cast<size_t>(visit.day) % std::size(names)];
    // The id1 consists of the code and the day, so a repeated attempt names the same user. Day
    // 19675 gives names[5], Sam. The picture ids start at 1, hence the + 1.
    call(engine::HttpRequest::GET,
         fmt::format("/user/createOrUpdateV2?id1=invited-{}-{}&name={}&profilePicId={}", visit.code, visit.day, name,
                     visit.day % AppConfig::Ins().getNumberOfProfilePics() + 1),
         "", [this, visit](const engine::HttpResponse& response) {
             rapidjson::Document document;
             document.Parse(response.body());
             // Without a userId the chain stops here, and the visit stays due for another attempt.
             if (document.IsObject() && document.HasMember("userId"))
                 logIn(visit, std::to_string(document["userId"].GetInt64()));
         });
}

// The password is the same text that come() sent as id1, so it can be rebuilt from the visit and
// needn't be stored. The token for the last request comes from the answer's headers.
void InvitedFriend::logIn(const Visit& visit, const std::string& userId) {
    call(engine::HttpRequest::POST,
         fmt::format("/login?username={}&password=invited-{}-{}", userId, visit.code, visit.day), "",
         [this, visit, userId](const engine::HttpResponse& response) {
             enterCode(visit, userId, URLUtils::getXAuthTokenFromHeader(response.headers()));
         });
}

// Only success here sets the due time to 0, which ends wait(). The day is kept, so that onShared()
// refuses a second friend on that day.
void InvitedFriend::enterCode(const Visit& visit, const std::string& userId, const std::string& token) {
    call(engine::HttpRequest::GET,
         fmt::format("/referral/users/{}/onReferralCodeEntered?referralCode={}", userId, visit.code), token,
         [visit](const engine::HttpResponse&) { write({visit.day, 0, visit.code}); });
}

} // namespace desktop
