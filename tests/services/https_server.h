/*
 * Runs a small TLS server on the loopback address for tests that need a real connection. The
 * constructor makes a certificate, starts listening and publishes the address; a client has to be
 * given the certificate to accept it. Serve() then handles one caller on a thread of its own, and
 * its future gives back what that caller sent.
 */
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <future>
#include <memory>
#include <stdexcept>
#include <string>

#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

/// A web server on this machine, with a certificate that it has made itself.
class HttpsServer {
public:
    HttpsServer() {
        // Keeps clients that honour this variable from sending local calls through a proxy.
        setenv("no_proxy", "127.0.0.1", 1);
        // Writing to a closed connection would otherwise end the whole process. Ignored, it makes
        // SSL_write fail, and that ends the loop in Serve().
        std::signal(SIGPIPE, SIG_IGN);  // the game may hang up on it
        make_certificate();
        sockaddr_in place{};
        // The port stays 0, so the system picks a free one; getsockname then writes the chosen
        // port back for the address.
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        auto* const any_place = reinterpret_cast<sockaddr*>(&place);
        if (bind(listener, any_place, size) != 0 || listen(listener, 1) != 0 ||
            getsockname(listener, any_place, &size) != 0)
            throw std::runtime_error("the server can't listen");
        address = "https://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
    }
    ~HttpsServer() { close(listener); }

    /// Answers one caller with `answer`, and then with `endless` for as long as he listens. Gives what he has
    /// sent: head and a body of JSON.
    std::future<std::string> Serve(std::string answer, std::string endless = "") {
        // The thread uses this object, so the server must outlive the future. The future has to be
        // kept as well: one from std::async waits in its destructor until the caller has been
        // served.
        return std::async(std::launch::async, [=, this] {
            const int caller = accept(listener, nullptr, nullptr);
            const Owned<SSL> line(SSL_new(context.get()), SSL_free);
            SSL_set_fd(line.get(), caller);
            const auto say = [&](const std::string& text) {
                return SSL_write(line.get(), text.data(), static_cast<int>(text.size())) > 0;
            };
            std::string request;
            if (SSL_accept(line.get()) == 1) {
                // The request counts as complete at its first '}', since the caller keeps the line
                // open while he waits for the answer. Its head must hold no brace and its JSON no
                // nested object.
                for (char byte; !request.ends_with('}') && SSL_read(line.get(), &byte, 1) == 1;)
                    request += byte;
                // Without an endless part this ends after the one answer; with one it repeats
                // until a write fails.
                for (bool is_heard = say(answer); is_heard && !endless.empty();) is_heard = say(endless);
            }
            close(caller);
            return request;
        });
    }

    /// Waits for a caller, and lets him wait too.
    void AwaitCaller() const {
        // A waiting connection makes the listener readable. It isn't accepted here, so the
        // caller's handshake gets no reply until Serve() takes him.
        pollfd door{listener, POLLIN, 0};
        poll(&door, 1, -1);
    }

    std::string address;
    std::string certificate;  // as PEM

private:
    template <class T>
    using Owned = std::unique_ptr<T, void (*)(T*)>;

    void make_certificate() {
        const Owned<EVP_PKEY> key(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"), EVP_PKEY_free);
        const Owned<X509> own(X509_new(), X509_free);
        X509_set_version(own.get(), X509_VERSION_3);
        // Valid from an hour ago until an hour from now, which leaves room for small differences
        // between clocks.
        X509_gmtime_adj(X509_getm_notBefore(own.get()), -3600);
        X509_gmtime_adj(X509_getm_notAfter(own.get()), 3600);
        X509_set_pubkey(own.get(), key.get());
        X509_NAME* const name = X509_get_subject_name(own.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"),
                                   -1, -1, 0);
        // Issuer and subject are the same, as the certificate is signed with its own key.
        X509_set_issuer_name(own.get(), name);
        // The address names a number and not a host, so clients look for it among the alternative
        // names as an IP entry.
        const Owned<X509_EXTENSION> host(
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"), X509_EXTENSION_free);
        X509_add_ext(own.get(), host.get(), -1);
        // The signature covers all the fields above, so it has to come after them.
        X509_sign(own.get(), key.get(), EVP_sha256());
        // The context takes its own references to certificate and key, so both may be released at
        // the end of this method.
        SSL_CTX_use_certificate(context.get(), own.get());
        SSL_CTX_use_PrivateKey(context.get(), key.get());

        const Owned<BIO> text(BIO_new(BIO_s_mem()), BIO_free_all);
        PEM_write_bio_X509(text.get(), own.get());
        certificate.resize(BIO_ctrl_pending(text.get()));
        BIO_read(text.get(), certificate.data(), static_cast<int>(certificate.size()));
    }

    // The listener and the context are made before the constructor's body runs, which already
    // needs both.
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    const Owned<SSL_CTX> context{SSL_CTX_new(TLS_server_method()), SSL_CTX_free};
};
