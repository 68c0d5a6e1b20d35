// Hashtags to choose from, by categories. No screen calls this.
#pragma once

#include "src/core/Host.h"
#include "src/ui/AnimEndBehaviour.h"
#include "src/ui/CustomScroll.h"

#include <map>
#include <optional>

namespace tovrik {

// First the categories, then the tags of one. The chosen tag stays chosen for the next visit.
class SNSHashTagListDialog : public AnimEndBehaviour {
 public:
  class ISNSHashTagListDialog {
   public:
    virtual ~ISNSHashTagListDialog() = default;
    virtual void OnSearchButtonDown(const std::string& tag) = 0;  // "" when none was chosen
  };

  // A row of the file of suggestions.
  struct LocalHashTag {
    static constexpr int ONLY_A_NAME = -1;  // as `category2`: the row names its category and is no tag of it
    int category1 = 0;
    int category2 = 0;
    int hash_tag_text_id = 0;
    std::string hash_tag;  // in the user's language
    BOOST_DESCRIBE_CLASS(LocalHashTag, (), (category1, category2, hash_tag_text_id), (), ())
  };
  struct LocalHashTagFile {
    static constexpr const char* PATH = "mdata/local_hash_tag_list.json";
    std::vector<LocalHashTag> record_data;
    BOOST_DESCRIBE_CLASS(LocalHashTagFile, (), (record_data), (), ())
  };
  static std::vector<LocalHashTag> ReadCategoryFile();  // empty when there is none

  void Init(Host<ISNSHashTagListDialog> host);
  void Show() override;
  void Hide() override;
  const std::optional<std::string>& GetSelectHashTag() const { return _hashTag; }

 private:
  struct HashTagHolder {
    std::vector<LocalHashTag> _category1List;  // the first row of each
    std::map<int, std::vector<LocalHashTag>> _category2ListDict;
  };
  struct Row;
  struct CategoryElement;
  struct TagElement;
  template <class Element>
  struct ListHost;
  struct Level {
    Ref<SceneObject> _panel;
    Ref<SceneObject> _listObject;
    Ref<CustomScroll> _list;
    std::shared_ptr<CustomScroll::ICustomScroll> _host;
    void Fill(const std::vector<LocalHashTag>& tags) const;
  };

  void ReadHashTags();
  Level FindLevel(const char* name, std::shared_ptr<CustomScroll::ICustomScroll> host) const;
  void ShowLevel(int number) const;  // 0: none
  void OpenCategory(int category1) const;
  void Search();

  Host<ISNSHashTagListDialog> _interfaceObject;
  std::optional<HashTagHolder> _holder;
  Level _category1;
  Level _category2;
  std::optional<std::string> _hashTag;

  ENGINE_DESCRIBE(SNSHashTagListDialog, AnimEndBehaviour)
};

}  // namespace tovrik
