/*
 * Keeps the user's answers by permission name in a JSON file in the data folder. A check reads
 * them anew; a change reads all, alters one and writes all back. When writing fails, the whole set
 * stays in memory and goes before the file until a later write succeeds or it is forgotten.
 */
#include "platform/Permissions.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "platform/Storage.h"

namespace platform {

namespace {

using Answers = std::map<std::string, Permission>;

std::optional<Permission> next_answer;
Answers unwritten;  // as on a full disk: they last for this run

// Read anew each time: the user may have changed it.
Answers ReadAnswers() {
  if (!unwritten.empty()) return unwritten;
  const auto text = Storage::ReadFile(Permissions::FilePath());
  if (!text) return {};
  try {
    return engine::FromJson<Answers>(*text);
  } catch (const engine::JsonError& error) {
    engine::Log::Error(Permissions::FilePath() + " is damaged: " + error.what());
    return {};
  }
}

}  // namespace

std::string Permissions::FilePath() {
  return (Storage::DataFolder() / "permissions.json").string();
}

Permission Permissions::Check(const std::string& name) {
  const Answers answers = ReadAnswers();
  const auto found = answers.find(name);
  return found == answers.end() ? Permission::ShouldAsk : found->second;
}

void Permissions::Request(const std::string& name) {
  // A stored Denied is an answer too and isn't asked again. The test's answer isn't used up: it
  // holds for later requests.
  if (Check(name) == Permission::ShouldAsk) Set(name, next_answer.value_or(Permission::Granted));
}

void Permissions::Set(const std::string& name, Permission permission) {
  Answers answers = ReadAnswers();
  answers[name] = permission;
  const bool is_written = Storage::WriteFile(FilePath(), engine::ToJson(answers));
  // A success empties the set, so that the file counts again.
  unwritten = is_written ? Answers() : std::move(answers);
}

void Permissions::ForgetUnwritten() {
  unwritten.clear();
}

void Permissions::SetNextAnswer(std::optional<Permission> answer) {
  next_answer = answer;
}

}  // namespace platform
