/*
 * Runs HTTP transfers with libcurl on one network thread, and other work on two worker threads,
 * each with its own queue. A new transfer is queued under a lock and the network thread is woken;
 * that thread turns it into a Call, drives all calls together, follows redirects and reports the
 * end through onEnd. Threads are created when they're first needed. stop() cancels the transfers,
 * but still runs the queued work, and afterwards everything can be used again. The network's mutex
 * guards its queue, timeouts and stop flag; the other mutex guards the workers.
 */
#include "engine/http/Transfers.h"

#include "engine/http/HttpRequest.h"

#include <curl/curl.h>

namespace engine {

namespace {

constexpr int mostRedirects = 5;
std::atomic<bool> isConnected{true};
// A transfer that stays slower than this for the whole read timeout is cancelled.
constexpr long slowestBytesPerSecond = 30;

// Percent-encodes characters that an address can't contain. So callers can append any file name to a server's address,
// even one with line breaks.
std::string cleaned(const std::string& url) {
    static constexpr std::string_view digits = "0123456789ABCDEF";
    std::string result;
    for (const char c : url) {
        // Without the cast, bytes from 0x80 could be negative and give a wrong index below. A
        // space becomes "%20". "%" itself is kept, so parts that are already encoded aren't
        // encoded twice.
        const auto byte = static_cast<uint8_t>(c);
        if (byte > ' ' && byte < 0x7f && std::string_view("\"<>\\^`{|}").find(c) == std::string_view::npos)
            result += c;
        else
            result += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return result;
}

// Returns scheme, host and port as one string.
std::string originOf(const std::string& url) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), curl_url_cleanup);
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK)
        return "";
    std::string origin;
    for (const CURLUPart part : {CURLUPART_SCHEME, CURLUPART_HOST, CURLUPART_PORT}) {
        char* text = nullptr;
        // The flag fills in the scheme's usual port, so an https address without a port equals the
        // same one with ":443".
        curl_url_get(parts.get(), part, &text, CURLU_DEFAULT_PORT);
        origin += (text ? text : "") + std::string(" ");
        curl_free(text);
    }
    return origin;
}

bool isRedirect(long status) {
    return status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
}

// In seconds. The type is long because curl_easy_setopt() has variable arguments and reads a long
// for these options.
struct Timeouts {
    long connect = 30;
    long read = 60;
    long hurriedRead = 15;
    long whole = 90;
};

// A running transfer.
struct Call {
    Transfer transfer;
    CURL* handle = curl_easy_init();
    curl_slist* lines = nullptr;
    std::string headers;
    std::array<char, CURL_ERROR_SIZE> error{};
    int redirects = 0;

    explicit Call(Transfer what) : transfer(std::move(what)) { transfer.url = cleaned(transfer.url); }
    ~Call() {
        // The handle goes first, since it still refers to the header list.
        curl_easy_cleanup(handle);
        curl_slist_free_all(lines);
    }
    // libcurl keeps pointers to this object and its error buffer, so it must stay at its address.
    // That's why run() holds calls by unique_ptr.
    Call(const Call&) = delete;
    Call& operator=(const Call&) = delete;

    long status() const {
        long code = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &code);
        return code;
    }

    void prepare(const Timeouts& timeouts);
    bool follow();
    void end(CURLcode result);
    void breakOff(const std::string& reason) { transfer.onEnd({-1, "", reason}); }
};

size_t takeHeader(char* data, size_t size, size_t count, void* user) {
    auto& headers = static_cast<Call*>(user)->headers;
    const std::string_view line(data, size * count);
    // A status line begins a new response, for example after a redirect or an interim "100
    // Continue". Only the headers of the last response remain.
    if (line.starts_with("HTTP/"))
        headers.clear();
    headers += line;
    return line.size();
}

size_t takeBody(char* data, size_t size, size_t count, void* user) {
    const auto& call = *static_cast<Call*>(user);
    const std::string_view part(data, size * count);
    // The body of a redirect is dropped, or it would be mixed into that of the final response.
    if (isRedirect(call.status()) || !call.transfer.onBody)
        return part.size();
    // Any count other than the part's size makes libcurl cancel the transfer. So if onBody returns
    // false, onEnd gets the status -1.
    return call.transfer.onBody(part) ? part.size() : 0;
}

int takeProgress(void* user, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
    const auto& call = *static_cast<Call*>(user);
    // The total is 0 as long as the length is unknown. Receivers may therefore divide by it.
    if (call.transfer.onProgress && total > 0 && !isRedirect(call.status()))
        call.transfer.onProgress(received, total);
    return 0;
}

void Call::prepare(const Timeouts& timeouts) {
    // The handle is used again after a redirect. Without the reset, options of the previous
    // request would stay, such as the empty POST body when the next one is a GET.
    curl_easy_reset(handle);
    error.front() = '\0';
    curl_slist_free_all(std::exchange(lines, nullptr));
    for (const std::string& line : transfer.headers) {
        // Lines with a line break are left out, since the rest would be sent as a header of its
        // own.
        if (line.find_first_of("\r\n") == std::string::npos)
            lines = curl_slist_append(lines, line.c_str());
    }

    curl_easy_setopt(handle, CURLOPT_URL, transfer.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, lines);
    // POST and PUT are sent with an empty body. Any other method, also the -1 of a request without
    // one, is sent as GET.
    if (transfer.method == HttpRequest::POST || transfer.method == HttpRequest::PUT)
        curl_easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, "");
    if (transfer.method == HttpRequest::PUT)
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, "PUT");
    // A server on this device is never behind a proxy.
    if (originOf(transfer.url).starts_with("http 127.0.0.1 "))
        curl_easy_setopt(handle, CURLOPT_PROXY, "");

    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, timeouts.connect);
    if (transfer.hurries)
        curl_easy_setopt(handle, CURLOPT_TIMEOUT, timeouts.whole);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, transfer.hurries ? timeouts.hurriedRead : timeouts.read);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, slowestBytesPerSecond);
    // Keeps libcurl from using signals for timeouts, which doesn't work reliably with several
    // threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // Don't wait for an unresponsive name server when a transfer ends early. That would also block the other transfers
    // and the closing app.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, error.data());

    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, takeHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, takeBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    // libcurl calls the progress function only if this is off.
    curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, takeProgress);
    curl_easy_setopt(handle, CURLOPT_XFERINFODATA, this);
}

// Follows a redirect. Returns false if there is none, or if there were too many. The library could follow redirects
// itself, but it would send the caller's headers, which may contain a login token, to any server.
bool Call::follow() {
    const char* target = nullptr;
    curl_easy_getinfo(handle, CURLINFO_REDIRECT_URL, &target);
    const long code = status();
    // The counter grows only for real redirects. Five are followed; the sixth raises it to 6, by
    // which end() recognizes that there were too many.
    if (!isRedirect(code) || !target || ++redirects > mostRedirects)
        return false;
    const std::string next = cleaned(target);
    // A change from http to https counts as another origin too. The headers stay removed for all
    // further redirects, even back to the first server.
    if (originOf(next) != originOf(transfer.url))
        transfer.headers.clear();
    // 301, 302 and 303 continue with GET, while 307 and 308 repeat the method.
    if (code < 307)
        transfer.method = HttpRequest::GET;
    transfer.url = next;
    return true;
}

// Every complete response counts as a result here, also one with status 404 or 500. Only without
// one is the status -1, with libcurl's detailed message if there is any, or else its general text
// for the code.
void Call::end(CURLcode result) {
    if (result == CURLE_OK && redirects <= mostRedirects)
        transfer.onEnd({status(), headers, ""});
    else if (result == CURLE_OK)
        transfer.onEnd({-1, "", "too many redirects"});
    else
        transfer.onEnd({-1, "", error.front() ? error.data() : curl_easy_strerror(result)});
}

} // namespace

struct Transfers::Network {
    CURLM* multi = curl_multi_init();
    std::mutex mutex;
    std::vector<Transfer> arriving;
    Timeouts timeouts;
    bool stopping = false;
    std::thread thread;

    ~Network() { curl_multi_cleanup(multi); }

    void run();
    void begin(Call& call, const Timeouts& limits) {
        call.prepare(limits);
        curl_multi_add_handle(multi, call.handle);
    }
};

void Transfers::Network::run() {
    std::map<CURL*, std::unique_ptr<Call>> calls;
    while (true) {
        std::vector<Transfer> fresh;
        Timeouts limits;
        {
            std::lock_guard lock(mutex);
            if (stopping)
                break;
            // Only the swap needs the lock. Callbacks run without it, since they may call start(),
            // which takes the same mutex.
            fresh.swap(arriving);
            limits = timeouts;
        }
        for (Transfer& transfer : fresh) {
            auto call = std::make_unique<Call>(std::move(transfer));
            // Checked only here, so transfers that are already running continue when the
            // connection is reported as lost.
            if (!isConnected) {
                call->breakOff("no network");
                continue;
            }
            begin(*call, limits);
            calls.emplace(call->handle, std::move(call));
        }

        int running = 0;
        curl_multi_perform(multi, &running);
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE)
                continue;
            // Copied now, because the message becomes invalid when the handle is removed. Removing
            // is also needed before follow() succeeds and begin() adds the handle again.
            const CURLcode result = message->data.result;
            const auto found = calls.find(message->easy_handle);
            curl_multi_remove_handle(multi, found->first);
            if (result == CURLE_OK && found->second->follow()) {
                begin(*found->second, limits);
                continue;
            }
            const std::unique_ptr<Call> ended = std::move(found->second);
            calls.erase(found);
            ended->end(result);
        }
        // Waits for network activity for at most a second. A wakeup that comes before this call
        // isn't lost: it makes the call return immediately.
        curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
    for (const auto& [handle, call] : calls) {
        curl_multi_remove_handle(multi, handle);
        call->breakOff("stopped");
    }
}

Transfers::Transfers() {
    // Must come before the first use of libcurl, so the network is created here and not in an
    // initializer list.
    curl_global_init(CURL_GLOBAL_DEFAULT);
    network = std::make_unique<Network>();
}

Transfers::~Transfers() {
    stop();
}

void Transfers::start(Transfer transfer) {
    // Counted before queueing and released after onEnd. If onEnd starts the next transfer or work,
    // the count doesn't drop to 0 in between.
    ++open;
    transfer.onEnd = [this, onEnd = std::move(transfer.onEnd)](const Transfer::End& end) {
        if (onEnd)
            onEnd(end);
        --open;
    };
    {
        std::lock_guard lock(network->mutex);
        network->arriving.push_back(std::move(transfer));
        // While stopping, no thread is created; stop() itself cancels what arrives.
        if (!network->stopping && !network->thread.joinable())
            network->thread = std::thread([this] { network->run(); });
    }
    curl_multi_wakeup(network->multi);
}

void Transfers::process(std::function<void()> work) {
    queue(processing, std::move(work));
}

void Transfers::save(std::function<void()> work) {
    queue(saving, std::move(work));
}

void Transfers::queue(Worker& worker, std::function<void()> work) {
    ++open;
    std::lock_guard lock(mutex);
    worker.works.push_back([this, work = std::move(work)] {
        work();
        --open;
    });
    if (!stopping && !worker.thread.joinable())
        worker.thread = std::thread([this, &worker] { runWorks(worker); });
    // Both workers wait on the same condition, so notify_one() could wake the wrong one.
    woken.notify_all();
}

void Transfers::runWorks(Worker& worker) {
    while (true) {
        std::function<void()> work;
        {
            std::unique_lock lock(mutex);
            woken.wait(lock, [&] { return stopping || !worker.works.empty(); });
            // Reached with an empty queue only when stopping. Work that is still queued is done
            // first, so nothing that was passed to save() is dropped.
            if (worker.works.empty())
                return;
            work = std::move(worker.works.front());
            worker.works.pop_front();
        }
        work();
    }
}

// Must not be called from one of the threads it joins, since a thread can't join itself.
void Transfers::stop() {
    std::thread ending;
    {
        std::scoped_lock lock(network->mutex, mutex);
        network->stopping = true;
        stopping = true;
        // The thread is taken out under the lock but joined without it, because run() needs the
        // lock to see the flag.
        ending.swap(network->thread);
    }
    curl_multi_wakeup(network->multi);
    if (ending.joinable())
        ending.join();

    // Callbacks of cancelled transfers may have started new ones. Cancel those too.
    while (true) {
        // Repeats until nothing new arrives. With three requests queued in HttpClient::send(),
        // cancelling the first starts the second, and cancelling that starts the third.
        std::vector<Transfer> late;
        {
            std::lock_guard lock(network->mutex);
            late.swap(network->arriving);
        }
        if (late.empty())
            break;
        for (Transfer& transfer : late)
            Call(std::move(transfer)).breakOff("stopped");
    }
    // Processing ends first, so anything it still queues for saving is done in the second round.
    for (Worker* worker : {&processing, &saving}) {
        {
            std::lock_guard lock(mutex);
            ending = std::exchange(worker->thread, {});
        }
        woken.notify_all();
        if (ending.joinable())
            ending.join();
        // Does on this thread what was queued after the worker had ended, or without a worker.
        runWorks(*worker);
    }

    std::scoped_lock lock(network->mutex, mutex);
    // From here on, new transfers and work create new threads.
    network->stopping = false;
    stopping = false;
}

// Lets long work, such as unpacking, end early, so that stop() doesn't wait for all of it.
bool Transfers::isStopping() const {
    std::lock_guard lock(mutex);
    return stopping;
}

void Transfers::setTimeouts(int64_t connectSeconds, int64_t readSeconds, int64_t hurriedReadSeconds,
                            int64_t wholeSeconds) {
    // Applies to transfers that begin later, and to running ones from their next redirect.
    std::lock_guard lock(network->mutex);
    network->timeouts = {static_cast<long>(connectSeconds), static_cast<long>(readSeconds),
                         static_cast<long>(hurriedReadSeconds), static_cast<long>(wholeSeconds)};
}

void Transfers::setConnected(bool connected) {
    isConnected = connected;
}

Transfers& transfers() {
    static Transfers shared;
    return shared;
}

} // namespace engine
