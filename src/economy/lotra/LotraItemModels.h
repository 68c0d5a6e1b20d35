// The drawn items as models, for the presentation.
#pragma once

#include "src/core/Common.h"
#include "src/economy/LotraApi.h"

#include <list>

namespace tovrik {

class ZRPackage;

// Figures, props, dioramas and furniture have a model, poses have their figure. They are loaded one after the
// other while the gate is still closed, each step in a frame of its own. Until one is there, and for whatever
// has none, a picture stands in.
class LotraItemModels : public Component {
 public:
  // Replaces those of the last draw.
  void Load(const std::vector<ResponseLotraResultData>& results);
  // The item's model stands on `_place`, now or as soon as it's loaded; whatever stood there goes.
  void Show(const ResponseLotraItem& item);

  void OnDisabled() override { Clear(); }

  Ref<SceneObject> _place;
  Ref<SceneObject> _picture;  // shown instead of a model
  Vec2 _size{0.6f, 1.4f};     // that it may have at most: half its width and its height

  // ---- No screen calls these ----
  bool IsShown() const { return _shown != nullptr && _shown->is_ready; }
  bool IsLoading() const { return _loading.IsRunning(); }

 private:
  struct Entry {
    ResponseLotraItem item;
    std::shared_ptr<ZRPackage> package;
    Ref<SceneObject> holder;
    bool is_ready = false;
  };
  static bool IsSame(const ResponseLotraItem& a, const ResponseLotraItem& b);
  Entry* Find(const ResponseLotraItem& item);
  void Clear();
  void ShowEntry(Entry& entry);
  void Fit(SceneObject& holder, bool is_anywhere) const;
  Task LoadAll(std::vector<ResponseLotraItem> items);
  Task LoadPackage(Entry& entry, std::string name);
  static Task SendAllToGpu(Ref<SceneObject> holder);
  static Task LoadFurniture(Entry& entry, std::string name);

  std::list<Entry> _entries;  // their places stay
  std::optional<ResponseLotraItem> _wanted;
  Entry* _shown = nullptr;
  TaskHandle _loading;

  ENGINE_DESCRIBE(LotraItemModels, Component, _place, _picture, _size)
};

}  // namespace tovrik
