/*
 * Plays a user who keeps asking the server for things, chosen at random from a seed, and reports
 * each request and its outcome on standard output. Run brings the app home and then loops: it
 * starts an action when few enough requests are open, and steps the app in between. Requests to
 * the server go through Ask, which counts them in _open until the answer comes; purchases for
 * money go through the purchase controller and are noted separately. Step is where time passes and
 * where dialogs get their taps, so whatever waits must wait by calling it.
 */
#include "tests/app/Spender.h"

#include "src/app/VekApp.h"
#include "src/economy/store/InAppPurchaseController.h"
#include "src/net/IDataMgr.h"
#include "src/net/UserData.h"
#include "src/net/VekHttp.h"
#include "src/startup/DirectStartPage.h"

#include <chrono>
#include <fstream>
#include <iostream>
#include <sstream>
#include <thread>

namespace tovrik {

namespace json = boost::json;

namespace {

// Whoever reads the output must know all of it before the app goes on.
void Tell(const std::string& what, const std::string& about) {
  // The text is joined first and written in one piece. The leading newline puts the "@" at the
  // start of a line even if other output has left one unfinished.
  std::cout << "\n@" + what + " " + about + "\n" << std::flush;
}

// A row of one of the world's tables.
json::value AnyRow(const std::string& table, unsigned number) {
  // The path is relative to the working directory, and the file is read anew on each call. Any
  // number will do, as it is taken modulo the row count: 23 in a table of 10 rows gives row 3. The
  // table needs at least one row.
  std::ifstream file("content/world/tables/" + table + ".json");
  std::stringstream text;
  text << file.rdbuf();
  const json::value document = json::parse(text.str());
  const json::array& rows = document.at("record_data").as_array();
  return rows[number % rows.size()];
}

// Wraps one row as the server's lists want it: a name and a row become {"name": [row]}.
json::object List(const char* name, const json::object& only_row) {
  return {{name, json::array{only_row}}};
}

// Of the paths that InFront can return, only the loading panel ends this way. It is waited for,
// not tapped.
bool IsPanel(const std::string& path) {
  return path.ends_with("Panel");
}

InAppPurchaseController& Purchases() {
  return InAppPurchaseController::Instance();
}

}  // namespace

// Without is_busy this returns once the user is home and his number is told. Otherwise the loop
// has no end. The birthday is sent first because BuyForMoney does nothing without one.
void Spender::Run(bool is_busy) {
  DirectStartPage::LeadTo("Home", "");
  _app.LoadScene(DirectStartPage::SCENE);
  GoHome();
  const IUser& user = UserData::Instance().IDataMgr().IUser();
  Tell("user", std::to_string(user.user_id));
  if (!is_busy) return;
  if (user.birthday < 0) Ask("user/birthday_change", json::object{{"birthday", 19900101}});
  for (bool is_first = true;;) {
    GoHome();
    NotePurchase();
    // A hasty user starts something while one request is still open; the other kind waits until
    // none is open and no purchase runs. The first turn goes to a purchase, the later ones to Act.
    if (_is_hasty ? _open < 2 : _open == 0 && Purchases().IsEnd())
      std::exchange(is_first, false) ? BuyForMoney() : Act();
    // Makes one to four steps. At least one is needed even if nothing was begun, or the open
    // answers could never arrive.
    for (int steps = Random(4); steps >= 0; --steps) Step();
  }
}

// Dialogs on the way are handled by Step. There is no time limit.
void Spender::GoHome() {
  while (VekApp::GetActiveScene() != "Home" || VekApp::Instance().IsFade(-1)) Step();
}

// What he is to answer first, or to wait for. "" when nothing keeps him.
std::string Spender::InFront(bool gives_up) const {
  const auto dialog = [](int i) { return "ErrorDialogCanvas[" + std::to_string(i) + "]"; };
  int front = 0;  // of two dialogs, the second lies over the first
  while (_app.IsShown(dialog(front + 1))) ++front;
  const std::string buttons = dialog(front) + "/Window/Buttons/";
  // The order is the priority, and the first path shown wins. Button1 follows as a second choice
  // for dialogs that have no Button2.
  const std::string paths[] = {
      buttons + (gives_up ? "Button1" : "Button2"), buttons + "Button1",
      "PurchaseSheet/Panel/Problem/Close",          "PurchaseSheet/Panel/Choices/Buy",
      "LoadingCanvas/LightLoadingPanelObj/Panel",   "Root/Start"};
  const auto found =
      std::ranges::find_if(paths, [this](const std::string& path) { return _app.IsShown(path); });
  return found == std::end(paths) ? "" : *found;
}

void Spender::Step() {
  if (VekApp::GetActiveScene() == "Title") {  // nobody waits for an answer there
    // Answers given up at the title would otherwise keep _open above 0 for good. With _lotras
    // empty, the next draw fetches the list again.
    _open = 0;
    _lotras.clear();
  }
  const bool gives_up = Random(4) == 0;
  constexpr const char* CHOICES[] = {"Buy", "Buy", "Later", "Cancel"};
  if (const std::string button = InFront(gives_up); !button.empty() && !IsPanel(button)) {
    _app.Wait(0.5f);
    std::string path = button;
    // Only the purchase sheet's path contains "Buy". Its last part is replaced, so half of the
    // taps buy and a quarter each go to Later and Cancel.
    if (const size_t choice = path.rfind("Buy"); choice != path.npos)
      path = path.substr(0, choice) + CHOICES[Random(4)];
    // The screen may have changed during the half second. The tap happens only if the same button
    // is still in front; anything new is left to the next step.
    if (InFront(gives_up) == button) {
      const Vec2 place = _app.PixelsAt(path);
      _app.Tap(Spot::Pixels(place.x, place.y));
    }
  }
  _app.Step();
  std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

void Spender::Ask(const std::string& end_point, const Json& body, std::function<void(const Json&)> read) {
  ++_open;
  Tell("asked", end_point);
  VekHttp::RequestHttpCoroutine(
      end_point, json::serialize(body),
      [this, end_point, read](const std::string& text) {
        const json::value reply = json::parse(text);  // an empty one is none: the user is asked
        // Step may have set the count to 0 at the title while this request was under way, and a
        // late answer must not take it below that. The count falls before read is called, so a
        // request made there is counted afresh.
        if (_open > 0) --_open;
        const json::value* const error =
            reply.is_object() ? reply.as_object().if_contains("error_code") : nullptr;
        Tell(error && *error != 0 ? "refused" : "done", end_point);
        if (read) read(reply);
      },
      {}, {}, VekHttp::LoadingPanelMode::MODE_LIGHT, VekHttp::HttpErrorDialogType::TOP_RETRY);
}

void Spender::Buy(const std::string& end_point, const Json& exchange_id, const Json& item_id, int count) {
  Ask(end_point, List("purchases_data",
                      {{"exchange_id", exchange_id}, {"shop_item_id", item_id}, {"purchases_num", count}}));
}

void Spender::Act() {
  // Of those that one can have as often as one likes.
  constexpr int OFFERS[] = {3001, 3002, 3005, 3006, 3007, 3011, 3014, 3023, 3024, 3025, 3026, 3027};
  // Twelve equal chances: three go to drawing, one to each other case, and 11 falls to the
  // comparison.
  switch (Random(12)) {
    case 0:
    case 1:
    case 2:
      return Draw();
    case 3:
      return Buy("shop/buy", 0, OFFERS[Random(std::size(OFFERS))], 1);
    case 4: {
      const json::value goods = AnyRow("m_exchange_shop", _random());
      return Buy("exchange/purchases", goods.at("exchange_id"), goods.at("exchange_item_id"), 1 + Random(3));
    }
    case 5:
      return BuyForMoney();
    case 6:
      return TakePresents();
    case 7:
      return SellOrLock();
    case 8:
      return Ask("mission/add_cnt", json::array{json::object{{"Key", "SAVE_PHOTO"}, {"Value", 1}}});
    case 9:
      if (Random(2) == 0) return Ask("mission/acquired_reward_all", json::object());
      return Ask("mission/acquired_point_reward", json::object{{"point_id", 54 + Random(2)}});
    case 10: {
      const json::value release = AnyRow("m_release_item_data", _random());
      return Ask("user/item_release",
                 List("release_item_data", {{"release_item_data_id", release.at("release_item_data_id")}}));
    }
    default:
      return Compare();
  }
}

// ---- Lotras -----------------------------------------------------------------------------------

void Spender::NoteLotras(const Json& reply) {
  for (const json::value& lotra : reply.at("lotra_data").as_array()) {
    Box& box = _lotras[lotra.at("lotra_id").as_int64()];
    // The whole box is replaced, so an old discount is gone unless the loop below finds one that
    // hasn't been used.
    box = {.left = lotra.at("box_num").as_int64(), .size = lotra.at("box_max_num").as_int64()};
    for (const json::value& discount : lotra.at("lotra_discount_list").as_array())
      if (discount.at("discount_purchases_count") == 0)
        box.discount = discount.at("lotra_discount_id").as_int64();
  }
}

void Spender::Draw() {
  const auto note = [this](const Json& reply) { NoteLotras(reply); };
  // Nothing is known yet, so this turn only fetches the list. Drawing begins in a later one.
  if (_lotras.empty()) return Ask("lotra/list", json::object(), note);
  constexpr int TICKETS_ONLY = 3;
  const int lotra_id = 1 + Random(3);
  Box& box = _lotras[lotra_id];
  if (box.size > 0 && box.left == 0) {
    // The -1 blocks this box for further draws and resets until NoteLotras writes the new count.
    box.left = -1;  // until the answer comes
    return Ask("lotra/reset", json::object{{"lotra_id", lotra_id}}, note);
  }
  if (box.left < 0) return;
  int64_t count = Random(2) == 0 ? 1 : 10;
  const bool is_all = box.size > 0 && box.left == box.size && Random(2) == 0;
  if (is_all) count = box.size;
  // What is drawn is taken off at once, so a second request sent before the answer reckons with
  // the rest. With 35 left, ten leave 25; with 7 left, ten become one and leave 6. A size of 0
  // means there is nothing to count down.
  if (box.size > 0) box.left -= count = std::min(count, box.left < 10 ? 1 : box.left);
  // The exchange clears the discount as it is taken, so it isn't sent again before a reply offers
  // one.
  const int64_t discount = lotra_id == 1 && Random(3) == 0 ? std::exchange(box.discount, 0) : 0;
  if (discount > 0) count = discount == 1 ? 1 : 10;
  const json::object lotra = {
      {"lotra_id", lotra_id}, {"lotra_num", count}, {"use_ticket", int{lotra_id == TICKETS_ONLY}}};
  Ask("lotra/result", json::object{{"is_all", int{is_all}}, {"discount_id", discount}, {"lotra_data", lotra}},
      note);
}

// ---- What he has ------------------------------------------------------------------------------

void Spender::BuyForMoney() {
  const bool is_grown_up = UserData::Instance().IDataMgr().IUser().birthday > 0;
  constexpr const char* OFFERS[] = {"1001", "1002", "1003", "2001"};
  if (!is_grown_up || !Purchases().IsEnd()) return;
  _is_buying = true;
  Purchases().StartInAppPurchase(nullptr, OFFERS[Random(4)]);
}

void Spender::NotePurchase() {
  // The flag is cleared only once the purchase has ended, so each purchase is looked at once. One
  // that ended without success is not told.
  if (!Purchases().IsEnd() || !std::exchange(_is_buying, false)) return;
  if (Purchases().GetPurchaseResult() == InAppPurchaseController::PurchaseResult::Successs ||
      Purchases().GetPendingResult() == InAppPurchaseController::PendingResult::Successs)
    Tell("done", PURCHASE);
}

void Spender::TakePresents() {
  const bool sells = Random(4) == 0;
  // The second request is made inside the answer to the first, so the main loop never sees a gap
  // between them. An empty choice is sent as well.
  Ask("present/list", json::object(), [this, sells](const Json& reply) {
    json::array some;
    for (const char* list : {"present_list", "present_limit_list"})
      for (const json::value& present : reply.at(list).as_array())
        if (Random(3) == 0) some.push_back(present.at("index"));
    if (sells)
      Ask("present/sale", json::object{{"present_sale_data", some}});
    else
      Ask("present/get", json::object{{"present_get_data", some}});
  });
}

void Spender::SellOrLock() {
  constexpr int TYPES[] = {1, 11, 12};
  const InventoryItem::ItemList items = InventoryItem::OfUser().GetItemList(TYPES);
  // Random(0) would divide by zero.
  if (items.empty()) return;
  const ResponseItemData& item = *items[Random(static_cast<int>(items.size()))];
  json::object wanted = {{"item_type", item.item_type},
                         {"item_id", item.item_id},
                         {"item_id_param1", item.item_id_param1},
                         {"item_id_param2", item.item_id_param2}};
  const bool sells = item.item_lock == 0 && item.num > 3;  // one stays, two may be sold already
  wanted[sells ? "item_num" : "item_lock"] = sells ? 1 : Random(2);
  // A sale is always sent, a lock or unlock only one time in four.
  if (sells || Random(4) == 0) Ask(sells ? "user/item_sale" : "user/item_lock", List("item_data", wanted));
}

// Whether the app knows of all that has changed.
void Spender::Compare() {
  if (_is_hasty) return;  // answers may overtake each other
  const json::object all = {{"item_type", json::array{0}}};
  Ask("user/item", json::object{{"item_data", all}}, [this](const Json& reply) {
    for (const json::value& item : reply.at("item_data").as_array()) {
      const auto part = [&](const char* name) { return static_cast<int>(item.at(name).as_int64()); };
      // Counts are compared only for the items the server names. An item that the app shows but
      // the reply lacks goes unnoticed.
      const int shown = InventoryItem::OfUser().GetHaveItemNum(
          part("item_type"), part("item_id"), part("item_id_param1"), part("item_id_param2"));
      if (shown != part("num")) Tell("wrong", std::to_string(shown) + " of " + json::serialize(item));
    }
  });
}

}  // namespace tovrik
