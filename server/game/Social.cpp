// The feed of outside networks: its posts stand in World.json.
#include <algorithm>
#include <set>

#include "server/game/Game.h"

namespace server {

namespace {

// Whether the tag stands there, whole and with either form of its sign.
bool HasTag(std::string_view text, std::string_view tag) {
  constexpr std::string_view SIGNS[] = {"#", "＃"}, SPACES[] = {" ", "\n", "　"};
  for (size_t at = 0; (at = text.find(tag, at)) != text.npos; ++at) {
    const std::string_view before = text.substr(0, at), behind = text.substr(at + tag.size());
    const auto ends_before = [&](std::string_view sign) { return before.ends_with(sign); };
    const auto begins_behind = [&](std::string_view end) { return behind.starts_with(end); };
    if (std::ranges::any_of(SIGNS, ends_before) &&
        (behind.empty() || std::ranges::any_of(SPACES, begins_behind) ||
         std::ranges::any_of(SIGNS, begins_behind)))
      return true;
  }
  return false;
}

// Posts of outside networks, the newest first, as the app counts them. Posts that arrive meanwhile push
// others on to the next page: each page repeats the last post of the one before.
json::object TaggedPosts(Call& call) {
  constexpr size_t PAGE = 8;
  const std::string tag = call.Text("hash_tag");
  std::set<int64_t> broken;  // the app couldn't get their pictures
  for (const json::value& id : call.List("error_man_id_list")) broken.insert(Call::Int(id));

  const json::array& posts = call.game.world.at("tagged_posts").as_array();
  json::array page;
  size_t next = static_cast<size_t>(std::clamp<int64_t>(call.Int("offset"), 0, std::ssize(posts)));
  for (; next < posts.size() && page.size() < PAGE; ++next) {
    const auto man_id = static_cast<int64_t>(posts.size() - next);
    json::object post = posts[next].as_object();
    if (broken.contains(man_id) || (!tag.empty() && !HasTag(post.at("text").as_string(), tag))) continue;
    for (json::value& media : post.at("media_info_list").as_array()) {
      json::value& url = media.at("url");
      url = call.address + "/media/posts/" + std::to_string(man_id) + "/" + std::string(url.as_string());
    }
    post["man_id"] = man_id;
    post["id"] = std::to_string(man_id);
    post["url"] = post.at("media_info_list").at(0).at("url");
    post["reported"] =
        call.database
            .Find("SELECT count(*) AS count FROM post_reports WHERE user_id = ? AND man_id = ?",
                  {call.user_id, man_id})
            .at("count");
    page.push_back(std::move(post));
  }
  const bool is_last = next == posts.size();
  return {{"sns_data_list", std::move(page)},
          {"search_start_date", DateText(call.time)},
          {"next_offset", is_last ? next : next - 1}};
}

json::object ReportTaggedPost(Call& call) {
  call.database.Run("INSERT OR REPLACE INTO post_reports (user_id, man_id, reason) VALUES (?, ?, ?)",
                    {call.user_id, call.Int("man_id"), call.Int("reason")});
  return {{"is_report", 1}};
}

}  // namespace

Endpoints SocialEndpoints() {
  return {
      {"sns/get_data", {TaggedPosts}},
      {"sns/report", {ReportTaggedPost}},
  };
}

}  // namespace server
