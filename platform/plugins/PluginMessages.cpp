/*
 * Queues messages from any thread under a lock and delivers them in the frame's input phase, in
 * the order they were sent.
 */
#include "platform/plugins/PluginMessages.h"

#include <mutex>
#include <utility>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"

namespace {

struct PluginMessage {
  std::string object, handler, text;
};
std::mutex messagesMutex;
std::vector<PluginMessage> waitingMessages;

// Empties the queue before any handler runs. A handler can thus call Send without blocking on the
// lock, and its message waits for the next delivery.
std::vector<PluginMessage> TakeMessages() {
  std::lock_guard lock(messagesMutex);
  return std::exchange(waitingMessages, {});
}

void DeliverMessages() {
  for (const auto& [name, handler, text] : TakeMessages()) {
    Object* object = Scenes::FindNamed(name);
    if (!object || object->Send(handler, text) == 0) {
      Log::Warning(Str("A plug-in's message found no ", name, ".", handler));
    }
  }
}

const bool messagesJoined = (Frame::At(Frame::Phase::Input, DeliverMessages), true);

}  // namespace

void PluginMessages::Send(std::string object, std::string handler, std::string text) {
  std::lock_guard lock(messagesMutex);
  waitingMessages.push_back({std::move(object), std::move(handler), std::move(text)});
}
