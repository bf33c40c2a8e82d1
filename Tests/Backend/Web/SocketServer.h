#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

// The other end of one test's WebSockets. What it does to each connection is a script, run on a thread of its own.
class SocketServer {
public:
    struct Connection {
        virtual ~Connection() = default;
        virtual std::string Read() = 0;  // throws when the other side has gone or says goodbye
        virtual void Write(const std::string& message) = 0;
        // One message, a frame each; more of it can follow unless it is whole.
        virtual void WriteParts(const std::vector<std::string>& parts, bool isWhole = true) = 0;
        virtual void Close(int status) = 0;                             // 0: without one
        virtual std::string Header(const std::string& name) const = 0;  // of the opening request
        virtual std::string ClosedWith() const = 0;                     // the other side's status and reason
    };
    using Script = std::function<void(Connection&)>;

    // With a certificate and its key, as PEM files, it speaks TLS.
    explicit SocketServer(Script script, const std::string& certificateFile = {});
    ~SocketServer();
    std::string Address() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
