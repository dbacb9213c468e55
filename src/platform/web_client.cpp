/*
 * Sends POST requests with libcurl from one background thread, and computes HMAC-SHA256
 * signatures. Post gives Answers::Ask a function that queues the request with its callback at the
 * Postman, which is created on first use. The thread takes one letter at a time, runs the transfer
 * to its end and calls the callback from that same thread. The mutex guards just the queue; the
 * curl handle belongs to the thread until it is joined. Reset destroys the Postman, and the next
 * request creates a new one.
 */
#include "platform/web_client.h"

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include <curl/curl.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "platform/answers.h"

namespace platform {
namespace {

constexpr std::size_t kLongestBody = 64 << 10;

/// Taking less than was offered breaks the transfer off.
std::size_t add_to_body(const char* bytes, std::size_t, std::size_t count, void* target) {
    std::string& body = *static_cast<std::string*>(target);
    // A body of exactly 65536 bytes still fits. With 65000 held, a block of 1000 is refused, curl
    // reports a write error, and send() drops what had come so far.
    if (body.size() + count > kLongestBody) return 0;
    body.append(bytes, count);
    return count;
}

/// A thread that sends what it is handed.
class Postman {
public:
    Postman() : line(curl_multi_init()), thread([this](const std::stop_token& stop) { run(stop); }) {}
    ~Postman() {
        thread.request_stop();
        // The stop request wakes a thread that waits for news, but not one inside curl_multi_poll,
        // which could sleep on for up to a second.
        curl_multi_wakeup(line);
        // Joined by hand, because the thread must be done with the line before the clean-up frees
        // it.
        thread.join();
        curl_multi_cleanup(line);
    }

    void Hand(WebRequest request, Answers::Answer answer) {
        {
            const std::lock_guard lock(mutex);
            letters.emplace_back(std::move(request), std::move(answer));
        }
        news.notify_one();
    }

private:
    void run(const std::stop_token& stop) {
        for (;;) {
            std::unique_lock lock(mutex);
            // False means stopped with an empty queue. When stopped with letters left, wait gives
            // true, and the check after send() ends the thread.
            if (!news.wait(lock, stop, [this] { return !letters.empty(); })) return;
            const auto [request, answer] = std::move(letters.front());
            letters.pop_front();
            // Unlocked for the transfer, so that Hand never waits for the network.
            lock.unlock();
            WebAnswer got = send(request, stop);
            if (stop.stop_requested()) return;
            // Success even when the transfer failed; the status 0 and the error text inside tell
            // of that.
            answer({Outcome::Success, std::move(got)});
        }
    }

    WebAnswer send(const WebRequest& request, const std::stop_token& stop) {
        WebAnswer answer;
        CURL* const out = curl_easy_init();
        curl_slist* headers = nullptr;
        for (const std::string& header : request.headers)
            headers = curl_slist_append(headers, header.c_str());
        curl_easy_setopt(out, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(out, CURLOPT_PROTOCOLS_STR, "https");
        curl_easy_setopt(out, CURLOPT_HTTPHEADER, headers);
        // The size is given because a body may contain zero bytes. Curl doesn't copy the body, so
        // the request must outlive the transfer.
        curl_easy_setopt(out, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(out, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(out, CURLOPT_TIMEOUT, static_cast<long>(request.timeout_seconds));
        // Keeps curl from using signals for its time-outs, which don't go with several threads.
        curl_easy_setopt(out, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(out, CURLOPT_QUICK_EXIT, 1L);  // a slow name look-up isn't waited for
        // A copy, as curl_blob wants a pointer to writable bytes. Curl then makes its own, so this
        // one may end with the block.
        if (std::string certificate = request.trusted_certificate; !certificate.empty()) {
            const curl_blob trusted{certificate.data(), certificate.size(), CURL_BLOB_COPY};
            curl_easy_setopt(out, CURLOPT_CAINFO_BLOB, &trusted);
        }
        curl_easy_setopt(out, CURLOPT_WRITEFUNCTION, add_to_body);
        curl_easy_setopt(out, CURLOPT_WRITEDATA, &answer.body);

        curl_multi_add_handle(line, out);
        int running = 1;
        while (running && !stop.stop_requested()) {
            curl_multi_perform(line, &running);
            if (running) curl_multi_poll(line, nullptr, 0, 1000, nullptr);
        }
        int left = 0;
        const CURLMsg* end = curl_multi_info_read(line, &left);
        // There is no message when a stop broke the loop off. The result is copied now, since
        // removing the handle invalidates the message.
        const CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
        long status = 0;
        curl_easy_getinfo(out, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(line, out);
        curl_easy_cleanup(out);
        // Freed after the handle, which uses the list without copying it.
        curl_slist_free_all(headers);
        // Concerns the transfer alone: a 404 from the server is CURLE_OK and goes back with its
        // status.
        if (result != CURLE_OK) return {0, "", curl_easy_strerror(result)};
        answer.status = static_cast<int>(status);
        return answer;
    }

    CURLM* const line;
    std::mutex mutex;
    std::condition_variable_any news;
    std::deque<std::pair<WebRequest, Answers::Answer>> letters;
    std::jthread thread;  // the last: it uses all of the above
};

std::unique_ptr<Postman> postman;

}  // namespace

void WebClient::Reset() {
    postman.reset();
}

void WebClient::Post(WebRequest request, std::function<void(const WebAnswer&)> answer) {
    // Spells the request out as url, headers, an empty line and body. It must be done before the
    // request is moved into the queue.
    std::string about = request.url + "\n";
    for (const std::string& header : request.headers) about += header + "\n";
    about += "\n" + request.body;
    const auto deliver = [answer = std::move(answer)](const Reply& reply) {
        answer(reply.IsGood() ? reply.ValueOr(WebAnswer{200, "", ""}) : WebAnswer{0, "", "no answer"});
    };
    // The request is captured by reference, so this function may run only while Post is still
    // running.
    Answers::Ask(Request::PostToWeb, std::move(about), deliver, [&request](Answers::Answer send) {
        if (!postman) postman = std::make_unique<Postman>();
        postman->Hand(std::move(request), std::move(send));
    });
}

std::string Sign(std::string_view key, std::string_view text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
         reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest, &length);
    std::string digits;
    for (unsigned i = 0; i < length; ++i) {
        // The high half of the byte comes first: 0x3f gives 3, then f.
        digits += "0123456789abcdef"[digest[i] >> 4];
        digits += "0123456789abcdef"[digest[i] & 15];
    }
    return digits;
}

}  // namespace platform
