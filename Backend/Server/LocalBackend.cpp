#include "Server/LocalBackend.h"

#include "Account/AccountRoutes.h"
#include "Conversation/ConversationSession.h"
#include "Pictures/Pictures.h"
#include "Records/Record.h"
#include "Server/Refusal.h"
#include "Voices/Voices.h"
#include "Web/Deflate.h"
#include "World/WorldRoutes.h"
#include "World/WorldService.h"

#include <condition_variable>
#include <list>
#include <thread>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using boost::system::error_code;
using Tcp = asio::ip::tcp;
using Socket = asio::basic_stream_socket<Tcp, asio::io_context::executor_type>;
using Acceptor = asio::basic_socket_acceptor<Tcp, asio::io_context::executor_type>;
using HttpRequest = http::request<http::string_body>;
using HttpResponse = http::response<http::string_body>;

namespace {

constexpr std::string_view ConversationPath = "/2023-05-23/video-call/ws-unified";
constexpr std::string_view MoodPath = "/backend/mood";
constexpr std::size_t WorthCompressing = 1024;

// Counts itself while it lives.
class Counted {
public:
    explicit Counted(std::atomic<int>& count) : _count(count) { ++_count; }
    Counted(const Counted&) = delete;
    ~Counted() { --_count; }

private:
    std::atomic<int>& _count;
};

std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            plain += char(std::strtol(std::string(text.substr(i + 1, 2)).c_str(), nullptr, 16));
            i += 2;
        } else
            plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}

void ReadQuery(std::string_view query, std::map<std::string, std::string>& into) {
    while (!query.empty()) {
        const auto end = std::min(query.find('&'), query.size());
        const auto pair = query.substr(0, end);
        const auto equals = std::min(pair.find('='), pair.size());
        into[Unescape(pair.substr(0, equals))] = Unescape(pair.substr(std::min(equals + 1, pair.size())));
        query.remove_prefix(std::min(end + 1, query.size()));
    }
}

BackendCall Read(const HttpRequest& request) {
    BackendCall call;
    call.Verb = std::string(request.method_string());
    for (const auto& field : request) call.Headers.Add(std::string(field.name_string()), std::string(field.value()));
    const std::string target(request.target());
    const auto question = std::min(target.find('?'), target.size());
    call.Path = Unescape(std::string_view(target).substr(0, question));
    ReadQuery(std::string_view(target).substr(std::min(question + 1, target.size())), call.Query);
    call.Body = request.body();
    return call;
}

}  // namespace

class LocalBackend::Server {
public:
    explicit Server(BackendSettings settings)
        : _settings(std::move(settings)),
          _acceptor(TakePort(_context, _settings.Port)),
          _voices(_settings.Content / "Voices.json"),
          _world(_settings) {
        AddAccountRoutes(Routes, Known);
        AddWorldRoutes(Routes, _world);
        Routes.Add("GET", std::string(ConversationPath), Caller::Anybody,
                   [](const BackendCall&) { return BackendAnswer(426, "Conversations are held through a WebSocket"); });
        Routes.Add("PUT", std::string(MoodPath), Caller::Anybody, [this](const BackendCall& call) {
            SetMood(ReadRecord<BackendMood>(call.Body, Dialect::Bridge));
            return BackendAnswer();
        });
        _voices.AddRoutes(Routes);
        AddPictureRoutes(Routes, _settings.Content / "Art");
        _listener = std::jthread([this](std::stop_token stop) { Listen(stop); });
    }

    ~Server() {
        _listener.request_stop();
        _stopping = true;
        _changed.notify_all();
        ::shutdown(_acceptor.native_handle(), SHUT_RDWR);  // wakes the listener, which closing wouldn't
        _listener.join();
        HangUp([](const Connection&) { return true; });
        _connections.clear();
    }

    int Port() const { return _acceptor.local_endpoint().port(); }

    void SetMood(BackendMood mood) {
        const std::lock_guard lock(_mutex);
        _mood = std::move(mood);
        if (_mood.Is == Availability::Offline)
            HangUp([](const Connection& connection) { return connection.IsConversation.load(); });
    }

    void ServeFolders(std::vector<std::string> folders) {
        const std::lock_guard lock(_handlerMutex);
        _world.ServeFolders(std::move(folders));
    }

    void ServeOnlyQuests(std::vector<std::string> questKeys) {
        const std::lock_guard lock(_handlerMutex);
        _world.ServeOnlyQuests(std::move(questKeys));
    }

    bool IsListening() const { return _conversations > 0 && _answersUnderWay == 0; }

    RouteTable Routes;
    Learners Known;

private:
    struct Connection {
        explicit Connection(Socket accepted) : Line(std::move(accepted)) {}
        Socket Line;
        std::atomic<bool> IsOver = false, IsConversation = false;
        std::jthread Thread;
    };

    static Acceptor TakePort(asio::io_context& context, int port) {
        try {
            return Acceptor(context, Tcp::endpoint(asio::ip::address_v4::loopback(), std::uint16_t(port)));
        } catch (const boost::system::system_error& error) {
            throw std::runtime_error("can't listen on port " + std::to_string(port) + ": " + error.code().message());
        }
    }

    void Listen(const std::stop_token& stop) {
        while (!stop.stop_requested()) {
            error_code error;
            Socket line(_context);
            _acceptor.accept(line, error);
            if (error) continue;
            const std::lock_guard lock(_connectionsMutex);
            _connections.remove_if([](const Connection& connection) { return connection.IsOver.load(); });
            auto& connection = _connections.emplace_back(std::move(line));
            connection.Thread = std::jthread([this, &connection] {
                try {
                    Serve(connection);
                } catch (const std::exception&) {  // NOLINT(bugprone-empty-catch): the other side has gone
                }
                ::shutdown(connection.Line.native_handle(), SHUT_RDWR);
                connection.IsOver = true;
            });
        }
    }

    template <class Condition>
    void HangUp(Condition isMeant) {
        const std::lock_guard lock(_connectionsMutex);
        for (auto& connection : _connections)
            if (isMeant(connection)) ::shutdown(connection.Line.native_handle(), SHUT_RDWR);
    }

    void Serve(Connection& connection) {
        Socket& line = connection.Line;
        line.set_option(Tcp::no_delay(true));
        boost::beast::flat_buffer buffer;
        for (bool goesOn = true; goesOn;) {
            http::request_parser<http::string_body> parser;
            parser.body_limit(boost::none);
            http::read(line, buffer, parser);
            const HttpRequest request = parser.release();
            std::optional<Counted> answering(_answersUnderWay);
            auto call = Read(request);
            const auto mood = TakeMood(call.Path);
            Wait(mood.DelaySeconds);
            if (mood.Is == Availability::Offline) return;

            const bool isConversation = websocket::is_upgrade(request) && call.Path == ConversationPath;
            auto answer = mood.Is == Availability::Maintenance ? BackendAnswer(503, "The backend is under maintenance")
                          : mood.Status                        ? BackendAnswer(mood.Status, "The backend was told to say this")
                          : isConversation                     ? Admit(call, Caller::Learner)
                                                               : Answer(call);
            if (mood.Is == Availability::Mute) return;
            if (isConversation && answer.Status == 200) {
                connection.IsConversation = true;
                answering.reset();
                return Converse(line, request);
            }

            HttpResponse response(http::status(answer.Status), request.version());
            for (const auto& [name, value] : answer.Headers) response.set(name, value);
            if (!answer.Headers.Has("Content-Type")) response.set(http::field::content_type, "application/json");
            if (answer.Body.size() > WorthCompressing && call.Headers["Accept-Encoding"].contains("gzip")) {
                response.set(http::field::content_encoding, "gzip");
                answer.Body = Gzip(answer.Body);
            }
            response.body() = std::move(answer.Body);
            response.keep_alive(request.keep_alive());
            response.prepare_payload();
            http::write(line, response);
            goesOn = request.keep_alive();
        }
    }

    BackendAnswer Answer(BackendCall& call) {
        const std::lock_guard lock(_handlerMutex);
        bool isPathKnown = false;
        const auto* row = Routes.Find(call, isPathKnown);
        if (!row)
            return isPathKnown ? BackendAnswer(405, call.Path + " doesn't answer to " + call.Verb)
                               : BackendAnswer(404, "There is nothing at " + call.Path);
        if (auto refusal = Admit(call, row->By); refusal.Status != 200) return refusal;
        try {
            if (call.Headers["Content-Encoding"] == "zlib") call.Body = Inflate(call.Body);
            return row->Answer(call);
        } catch (const Refusal& refusal) {
            return BackendAnswer(refusal.Status, refusal.what());
        } catch (const JsonError& error) {
            return BackendAnswer(Refusal::Malformed, error.what());
        } catch (const std::exception& error) { return BackendAnswer(500, error.what()); }
    }

    BackendAnswer Admit(BackendCall& call, Caller by) const {
        if (by == Caller::Anybody) return {};
        call.UserId = Known.Find(call.Headers);
        if (call.UserId == 0) return BackendAnswer(401, "The token is unknown");
        if (by == Caller::SameLearner && call.Arguments.at(0) != std::to_string(call.UserId))
            return BackendAnswer(403, "The token belongs to another learner");
        return {};
    }

    void Converse(Socket& line, const HttpRequest& request) {
        websocket::stream<Socket&, false> stream(line);
        stream.accept(request);
        stream.text(true);
        const ConversationScripts scripts(_settings.Content);  // as they are now, like a day's
        ConversationSession session(scripts, _voices);
        const Counted conversing(_conversations);
        while (true) {
            boost::beast::flat_buffer frame;
            stream.read(frame);  // throws when the other side says goodbye, after answering that
            const Counted answering(_answersUnderWay);
            const std::string text(static_cast<const char*>(frame.data().data()), frame.size());
            for (const auto& answer : session.Answer(text)) {
                Wait(Delay());
                stream.write(asio::buffer(answer));
            }
        }
    }

    BackendMood TakeMood(std::string_view path) {
        const std::lock_guard lock(_mutex);
        if (!path.starts_with(_mood.Path) || path == MoodPath) return {};
        const auto mood = _mood;
        if (_mood.Times > 0 && --_mood.Times == 0) _mood = {};
        return mood;
    }

    double Delay() {
        const std::lock_guard lock(_mutex);
        return _mood.DelaySeconds;
    }

    void Wait(double seconds) {
        std::unique_lock lock(_mutex);
        _changed.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return _stopping.load(); });
    }

    const BackendSettings _settings;
    asio::io_context _context;
    Acceptor _acceptor;
    Voices _voices;
    WorldService _world;

    std::mutex _handlerMutex;
    std::mutex _mutex;  // guards the mood
    std::condition_variable _changed;
    std::atomic<bool> _stopping = false;
    BackendMood _mood;
    std::atomic<int> _conversations = 0, _answersUnderWay = 0;

    std::mutex _connectionsMutex;
    std::list<Connection> _connections;
    std::jthread _listener;
};

LocalBackend::LocalBackend(BackendSettings settings) : _server(std::make_unique<Server>(std::move(settings))) {}
LocalBackend::~LocalBackend() = default;
int LocalBackend::Port() const { return _server->Port(); }
Learners& LocalBackend::GetLearners() { return _server->Known; }
RouteTable& LocalBackend::Routes() { return _server->Routes; }
void LocalBackend::ServeFolders(std::vector<std::string> folders) { _server->ServeFolders(std::move(folders)); }
void LocalBackend::ServeOnlyQuests(std::vector<std::string> questKeys) { _server->ServeOnlyQuests(std::move(questKeys)); }
bool LocalBackend::IsListening() const { return _server->IsListening(); }
void LocalBackend::SetMood(BackendMood mood) { _server->SetMood(std::move(mood)); }
