// The screens of the support desk: a tab for each section of assets/support/questions.json, and one
// for the player's conversation, which the game server keeps.
#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/PlainText.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

namespace {

// Fifty messages still pass and fifty-one don't; the same holds for a text of 1000 and 1001.
constexpr std::size_t kMostMessages = 50, kLongestMessage = 1000;

bool IsConversation(const Json& messages) {
  // One bad message refuses the whole list, so ShowConversation can read each text without
  // checking.
  return messages.IsList() && messages.Size() <= kMostMessages &&
         std::ranges::all_of(messages.Items(), [](const Json& said) {
           return said["text"].IsText() && said["text"].AsText().size() <= kLongestMessage;
         });
}

// A visit says which screen to open and what goes with it. ShowVisit turns it into tabs, ShowTab
// fills the chosen one from the file or through Converse, and both kinds end in ShowRows.
class SupportWindow : public Component {
 public:
  static void Describe(ClassTable<SupportWindow>& t) {
    t.Field("writing", &SupportWindow::writing).Field("message", &SupportWindow::message);
    t.Call("Send", &SupportWindow::Send);
  }

  // Above whatever window sent the player here.
  static void Open(const SupportDesk::Visit& visit) {
    auto* window = ConnectionlessPopupManager::GetWindow<SupportWindow>();
    // With no window, OnDisabled will never report the end of the session, so it is reported here.
    if (!window) return HelpshiftPlugin::Instance()->helpshiftSessionEnded();
    window->visit_ = visit;
    // The visit is stored first because ShowVisit reads it. An open window isn't enabled anew, so
    // it is refreshed directly.
    if (window->IsActive()) return window->ShowVisit();
    ConnectionlessPopupManager::EnableWindow<SupportWindow>(1, false);
  }

  static void CountUnread() {
    JsonApiRequester::Instance().DoGet(
        "/api/support/unread",
        [](const std::string&, const JsonDictionary& answer) {
          // No answer leaves the old count standing.
          if (answer.IsNone()) return;
          // The default of -1 lets a missing count be refused along with a negative one.
          int unread = answer.getInt("unread", -1);
          if (unread < 0) return Log::Warning("Support's count of unread messages is refused");
          Desk().unreadCount = unread;
        },
        {.owner = HelpshiftPlugin::Instance(), .parameters = {{"user", Desk().user["userId"]}}});
  }

  void OnEnabled() override {
    HelpshiftPlugin::Instance()->helpshiftSessionBegan();
    ShowVisit();
  }
  void OnDisabled() override {
    // The plugin may already be gone when the window goes, so here it is checked.
    if (HelpshiftPlugin* plugin = HelpshiftPlugin::Instance()) plugin->helpshiftSessionEnded();
  }

  Ref<Object> writing;
  Ref<TextInput> message;

 private:
  // The desk must have been set up: value() throws when help is empty.
  static SupportDesk& Desk() { return HelpshiftPlugin::Instance()->help.value(); }
  static const Json::List& Sections() {
    return Resources::ReadJson("support/questions.json").Items();
  }
  static std::string Translated(const Json& text) {
    // The English text, or whatever the file holds, serves as both key and second argument.
    return Localization::Localize(text.AsText(), text.AsText());
  }

  void ShowVisit() {
    std::vector<std::string> tabs;
    int first = 0;
    for (const Json& section : Sections()) {
      // The size before the push is this section's own index. An unknown section leaves the first
      // tab chosen.
      if (section["id"].AsText() == visit_.section) first = std::ssize(tabs);
      tabs.push_back(Translated(section["title"]));
    }
    // The conversation's tab follows all sections: with three of them, at 0 to 2, it is tab 3.
    if (visit_.screen == SupportDesk::Screen::Conversation) first = std::ssize(tabs);
    tabs.push_back(Localization::Localize("support_write"));
    message->SetText(visit_.config["conversationPrefillText"].AsText());
    Get<WindowFrame>()->SetTabs(tabs, [this](int tab) { ShowTab(tab); }, first);
  }

  void ShowTab(std::size_t tab) {
    writing->SetActive(tab == Sections().size());
    // Empty text means fetch only, so opening the tab sends no message.
    if (writing->IsOn()) return Converse({});
    std::vector<Row> rows;
    for (const Json& question : Sections()[tab]["questions"].Items()) {
      // A question is a list of three: heading, body and the picture's name.
      rows.push_back({Translated(question[0]), Translated(question[1]), question[2].AsText()});
    }
    ShowRows(std::move(rows), {});
  }

  void Send() {
    std::string text(Trim(message->Text()));
    // Blank text is dropped, and so is a click while an earlier request is still awaited.
    if (!text.empty() && !Get<WindowFrame>()->IsWaiting()) Converse(text);
  }

  // Fetches the conversation, after adding a message if there is one.
  void Converse(const std::string& text) {
    // Starts from a copy of the visit's config, so its entries go along with each request, while
    // user and text are set over them.
    Json body = visit_.config;
    body.Set("user", Desk().user["userId"]);
    body.Set("text", text);
    Get<WindowFrame>()->Wait();
    auto answered = [this, sent = !text.empty()](const std::string&, const JsonDictionary& answer) {
      // The field is cleared only once an answer has come, so a failed sending keeps what the
      // player wrote.
      if (sent && !answer.IsNone()) message->SetText("");
      const Json& messages = answer.getData()["messages"];
      bool isSound = IsConversation(messages);
      if (!isSound && !answer.IsNone()) Log::Warning("Support's conversation is refused");
      // The player may have gone to another tab meanwhile, and its rows mustn't be overwritten.
      if (!writing->IsActive()) return;
      isSound ? ShowConversation(messages)
              : ShowRows({}, Localization::Localize("connected_internet"));
    };
    JsonApiRequester::Instance().DoPost("/api/support/conversation", body, answered,
                                        {.owner = this});
  }

  void ShowConversation(const Json& messages) {
    std::vector<Row> rows;
    for (const Json& said : messages.Items()) {
      const bool isMine = said["mine"].AsBool();
      rows.push_back({Localization::Localize(isMine ? "support_you" : "support_us"),
                      PlainText(said["text"].AsText()).AsMarkup(),
                      isMine ? "phone/you" : "phone/support"});
    }
    // Zeroed only when the messages are really shown, not when they are asked for.
    Desk().unreadCount = 0;
    ShowRows(std::move(rows), Localization::Localize("support_invitation"));
  }

  struct Row {
    std::string heading, body, picture;
  };
  void ShowRows(std::vector<Row> rows, const std::string& nothing) {
    // The rows are copied into the function, which may then be called after this method has
    // returned.
    auto fill = [rows](Object* row, int index) {
      row->Child("Heading")->Get<Label>()->SetText(rows[index].heading);
      row->Child("Body")->Get<Label>()->SetText(rows[index].body);
      row->Child("Mark")->Get<Sprite>()->SetPicture(rows[index].picture);
    };
    Get<WindowFrame>()->ShowRows(std::ssize(rows), fill, nothing);
  }

  // Kept after opening, since later messages are sent with its config too.
  SupportDesk::Visit visit_;
};
REGISTER_COMPONENT(SupportWindow, Component)

FILL_SLOTS {
  // Code elsewhere opens the desk through these slots, as the class itself can't be named outside
  // this namespace.
  SupportDesk::Open = SupportWindow::Open;
  SupportDesk::RequestUnreadCount = SupportWindow::CountUnread;
}

}  // namespace
