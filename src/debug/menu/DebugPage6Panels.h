// Who acts in the social network: the panels of the debug menu's page for it.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Rows named by what is done, with the buttons "Do" and "RemoveAll" and the fields "Number" and "Users", as
// far as they need them.
class DebugPage6Panel : public Component {
 public:
  virtual void Init();
  virtual std::string GetText() const = 0;

 protected:
  int Number(const std::string& field) const;
  // `make` puts together what is asked for; with the field `users`, by so many new ones.
  template <class Message>
  void BindRequest(const std::string& button, std::function<typename Message::Request()> make,
                   const std::string& users = "");

  ENGINE_DESCRIBE(DebugPage6Panel, Component)
};

// The user who is logged in.
class DebugPage6_self : public DebugPage6Panel {
 public:
  void Init() override;
  std::string GetText() const override;

 private:
  Task Post(int count) const;

  ENGINE_DESCRIBE(DebugPage6_self, DebugPage6Panel)
};

// New users.
class DebugPage6_another : public DebugPage6Panel {
 public:
  void Init() override;
  std::string GetText() const override;

 private:
  Task CreateUsers(int count) const;
  void BindPosts(const char* button, std::function<int()> count);
  Task PostAsNewUsers(int users, std::function<int()> count) const;

  ENGINE_DESCRIBE(DebugPage6_another, DebugPage6Panel)
};

// Users whom the server has.
class DebugPage6_existing : public DebugPage6Panel {
 public:
  void Init() override;
  std::string GetText() const override;

 private:
  ENGINE_DESCRIBE(DebugPage6_existing, DebugPage6Panel)
};

}  // namespace tovrik
