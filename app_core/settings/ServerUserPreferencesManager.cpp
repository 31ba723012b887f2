/*
 * Passes preferences to the REST server by way of ServerReports. The constructor registers the
 * function that sends a report, so the first use of the instance must come before any report can
 * be told. A report carries a single note, so the number and the text are packed into it when it
 * is marked, and unpacked again when it is sent.
 */
#include "app_core/settings/ServerUserPreferencesManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/http/RestCall.h"
#include "app_core/http/ServerReports.h"
#include "app_core/text/Utils.h"
#include "engine/http/HttpRequest.h"

ServerUserPreferencesManager& ServerUserPreferencesManager::getInstance() {
    static ServerUserPreferencesManager instance;
    return instance;
}

ServerUserPreferencesManager::ServerUserPreferencesManager() {
    ServerReports::getInstance().setTell(ServerReports::preference, [](const std::string& name, const std::string& note,
                                                                       const ServerReports::Answer& answer) {
        // Without a comma, the whole note is the number and the text is empty. The limits keep
        // substr() from throwing in that case.
        const size_t comma = std::min(note.find(','), note.size());
        URLParams params;
        params.addParam("preferenceName", name);
        params.addParam("numericValue", note.substr(0, comma));
        params.addParam("stringValue", note.substr(std::min(comma + 1, note.size())));
        restReport(engine::HttpRequest::GET, "syncPreferenceToServer",
                   "/user/" + Utils::int64ToString(UserDetailManager::localUserId()) + "/userPreference/update", params,
                   [answer](const rapidjson::Document&, bool success) { answer(success); });
    });
}

void ServerUserPreferencesManager::syncPreferenceToServer(const std::string& name, int64_t numericValue,
                                                          const std::string& stringValue) {
    ServerReports& reports = ServerReports::getInstance();
    // The number must come first: it contains no comma, so the text may. For example, 5 and "a,b"
    // become "5,a,b", which is split at the first comma into 5 and "a,b" again.
    reports.mark(ServerReports::preference, name, Utils::int64ToString(numericValue) + "," + stringValue);
    reports.tell(ServerReports::preference, name);
}
