#pragma once
// Digests, and how the game and its server know each other by a key that both have.
//
// Every program of the computer can listen at the server's port once the server is gone, and ask it
// while it is there. So requests and answers are signed. A request is good once, in one session of
// the server's, and an answer for one request: nobody gains by sending an old one again.
#include <string>
#include <string_view>

class Json;

std::string Md5Sum(std::string_view bytes);  // 32 hexadecimal digits
std::string HmacSha256(std::string_view key, std::string_view bytes);

// "DIGEST PROOF" for the header X-Signature: the digest is the body's, and the proof is for that
// and for the head. So a message can be judged before its body is there.
std::string Sign(std::string_view key, std::string_view head, std::string_view body);
bool IsSigned(std::string_view key, std::string_view head, std::string_view signature);
bool IsSignedBody(std::string_view signature, std::string_view body);
inline constexpr const char *kSignatureHeader = "X-Signature", *kTicketHeader = "X-Ticket",
                            *kSessionHeader = "X-Session";

// The address is what follows the host, the query too. The ticket is "SESSION NUMBER", with a
// number that was never used.
std::string RequestHead(std::string_view ticket, std::string_view method, std::string_view address);
std::string AnswerHead(std::string_view requestSignature, int status, std::string_view session);
// What a server answers that doesn't know the ticket's session. It tells its own: ask once more.
inline constexpr int kAskAgain = 428;

// A request as its sender keeps it until the answer is there.
struct SignedRequest {
  SignedRequest(std::string key, std::string_view session, std::string_view method,
                std::string_view address, std::string_view body);
  bool IsAnsweredBy(int status, std::string_view session, std::string_view signature) const;

  std::string key, ticket, signature;
};

// The social graph's own form: of the values in the order of their names, and then the key.
// "fields", "hsh" and absent values take no part.
std::string SignatureOf(const Json& parameters, std::string_view key);
