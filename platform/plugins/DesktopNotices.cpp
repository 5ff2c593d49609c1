/*
 * Passes notices to the desktop's notification service over D-Bus and brings the player's reaction
 * back to LinkInbox. Connect asks for the service, and MeetNoticeService keeps it and listens to
 * its signals. ShowOnDesktop sends a notice, RememberNotice files its extra data under the number
 * the service answers with, and HearDesktop looks that number up again. The replies and signals
 * arrive through the main context that Connect has turned in the input phase.
 */
#include "platform/plugins/DesktopNotices.h"

#include <gio/gio.h>

#include <map>
#include <memory>

#include "core/Log.h"
#include "core/Text.h"
#include "platform/plugins/LinkInbox.h"
#include "runtime/scene/Frame.h"

namespace {

constexpr const char* kNoticeService = "org.freedesktop.Notifications";
constexpr guint32 kDismissedByPlayer = 2;

GDBusProxy* noticeService = nullptr;
std::map<guint32, std::string> shownNotices;  // their extra data, by the desktop's numbers

void HearDesktop(GDBusProxy*, const char*, const char* signal, GVariant* values, void*) {
  bool tapped = g_str_equal(signal, "ActionInvoked");
  bool closed = g_str_equal(signal, "NotificationClosed");
  if (!tapped && !closed) return;
  // GLib needs the format to match the value's type, so an unexpected shape is dropped before
  // anything is read.
  if (!g_variant_is_of_type(values, G_VARIANT_TYPE(tapped ? "(us)" : "(uu)"))) return;
  guint32 number = 0, reason = 0;
  g_variant_get_child(values, 0, "u", &number);
  if (closed) g_variant_get_child(values, 1, "u", &reason);
  // Taking the entry out means that a notice counts once: when a tap also closes it, the closing
  // signal finds nothing and isn't taken for a swipe.
  auto notice = shownNotices.extract(number);
  if (!notice) return;  // of another program
  if (tapped) LinkInbox::PutTappedNotice(notice.mapped());
  if (reason == kDismissedByPlayer) LinkInbox::PutSwipedNotice(notice.mapped());
}

void RememberNotice(GObject*, GAsyncResult* result, void* data) {
  // Owns the string that ShowOnDesktop allocated for this call, and so frees it on the early
  // return too.
  std::unique_ptr<std::string> extraData(static_cast<std::string*>(data));
  g_autoptr(GVariant) answer = g_dbus_proxy_call_finish(noticeService, result, nullptr);
  if (!answer || !g_variant_is_of_type(answer, G_VARIANT_TYPE("(u)"))) return;
  guint32 number = 0;
  g_variant_get(answer, "(u)", &number);
  shownNotices[number] = *extraData;
}

void ShowOnDesktop(const DesktopNotice& notice) {
  Log::Info(Str("Notice: ", notice.message));
  if (!noticeService) return;
  // D-Bus strings must be valid UTF-8, so bad bytes are replaced first. The message is also
  // escaped, because the service may read markup in it.
  g_autofree char* title = g_utf8_make_valid(notice.title.c_str(), -1);
  g_autofree char* image = g_utf8_make_valid(notice.image.c_str(), -1);
  g_autofree char* plain = g_utf8_make_valid(notice.message.c_str(), -1);
  g_autofree char* message = g_markup_escape_text(plain, -1);
  // The 0 replaces no earlier notice, 'default' is the action of a tap on the notice itself, and
  // -1 leaves the time on screen to the service.
  GVariant* arguments = g_variant_new_parsed(
      "(%s, uint32 0, %s, %s, %s, ['default', 'Play'], {'urgency': <%y>}, -1)", title,
      *image ? image : "applications-games", title, message, notice.urgent ? 2 : 1);
  g_dbus_proxy_call(noticeService, "Notify", arguments, G_DBUS_CALL_FLAGS_NONE, -1, nullptr,
                    RememberNotice, new std::string(notice.extraData));
}

void MeetNoticeService(GObject*, GAsyncResult* result, void*) {
  noticeService = g_dbus_proxy_new_for_bus_finish(result, nullptr);
  if (noticeService) g_signal_connect(noticeService, "g-signal", G_CALLBACK(HearDesktop), nullptr);
}

}  // namespace

constinit Slot<void(const DesktopNotice&)> DesktopNotices::Show{ShowOnDesktop};

void DesktopNotices::Connect() {
  if (!g_getenv("DBUS_SESSION_BUS_ADDRESS")) return;  // the library would start a bus of its own
  g_dbus_proxy_new_for_bus(G_BUS_TYPE_SESSION, G_DBUS_PROXY_FLAGS_DO_NOT_LOAD_PROPERTIES, nullptr,
                           kNoticeService, "/org/freedesktop/Notifications", kNoticeService,
                           nullptr, MeetNoticeService, nullptr);
  // Passing false keeps the frame from waiting when nothing has arrived.
  Frame::At(Frame::Phase::Input, [] { g_main_context_iteration(nullptr, false); });
}
