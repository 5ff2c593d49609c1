#include "platform/plugins/ScreenLock.h"

#include <gio/gio.h>

#include <string_view>

#include "runtime/app/AppLife.h"
#include "runtime/scene/Frame.h"

namespace {

// Each desktop says it in a name of its own: org.freedesktop.ScreenSaver, org.gnome.ScreenSaver ...
void HearDesktop(GDBusConnection*, const char*, const char*, const char* service, const char*,
                 GVariant* values, void*) {
  if (!std::string_view(service).ends_with(".ScreenSaver")) return;
  if (!g_variant_is_of_type(values, G_VARIANT_TYPE("(b)"))) return;
  gboolean isLocked = false;
  g_variant_get(values, "(b)", &isLocked);
  AppLife::SetPaused(AppLife::Reason::Locked, isLocked);
}

void MeetDesktop(GObject*, GAsyncResult* result, void*) {
  GDBusConnection* bus = g_bus_get_finish(result, nullptr);
  if (!bus) return;
  g_dbus_connection_signal_subscribe(bus, nullptr, nullptr, "ActiveChanged", nullptr, nullptr,
                                     G_DBUS_SIGNAL_FLAGS_NONE, HearDesktop, nullptr, nullptr);
}

}  // namespace

void ScreenLock::Watch() {
  if (!g_getenv("DBUS_SESSION_BUS_ADDRESS")) return;  // the library would start a bus of its own
  g_bus_get(G_BUS_TYPE_SESSION, nullptr, MeetDesktop, nullptr);
  Frame::At(Frame::Phase::Input, [] { g_main_context_iteration(nullptr, false); });
}
