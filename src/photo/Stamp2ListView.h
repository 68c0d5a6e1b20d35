// The stamps to choose from, and those on the photo as a row of pictures.
#pragma once

#include "src/photo/StampItems.h"
#include "src/ui/VekVerticalScrollView.h"

namespace engine {
class Button;
class Image;
class RichText;
}  // namespace engine

namespace tovrik {

struct MStampModel;
class MStampModelMgr;
struct ResponseItemData;
class TabColorButton;

// One row of the list: the owned item and its master data. UpdateItemData compares rows by
// pointer, so changed contents need a new object; altering one in place would not refresh the item
// that shows it.
struct Stamp2ListItemModel : Vek::VekScrollDataBase {
  std::shared_ptr<ResponseItemData> inventory_item;
  std::shared_ptr<const MStampModel> m_stamp_model;
};

class Stamp2ListItem : public Vek::VekScrollItem {
 public:
  void OnCreated() override;
  void UpdateItemData(const std::shared_ptr<Vek::VekScrollDataBase>& data) override;
  void Destroy() override;
  // Null until the first UpdateItemData.
  const std::shared_ptr<Stamp2ListItemModel>& GetData() const { return _data; }

 private:
  Ref<RichText> _name_text;
  Ref<Image> _stamp_image;
  Ref<SceneObject> _night_obj;  // behind stamps of light
  Ref<Button> _button;
  std::shared_ptr<Stamp2ListItemModel> _data;
  // The picture load of the current row, kept so that it can be stopped when another row comes.
  TaskHandle _loading;

  ENGINE_DESCRIBE(Stamp2ListItem, VekScrollItem, _name_text, _stamp_image, _night_obj, _button)
};

// What the user owns of the photo's worlds, a tab for each type of stamp.
class Stamp2ListView : public Component {
 public:
  using AddStampFunc = std::function<void(const std::shared_ptr<const MStampModel>&)>;

  // Counts once, until Destory.
  void SetData(const MStampModelMgr& stamps, std::vector<int> world_ids, AddStampFunc add_stamp_func);
  void Destory();
  void Show();
  // The rows stay, so Show brings back the same list without a new SetData.
  void Hide() { Owner().SetActive(false); }
  void UpdateStampNumText(int num, int max_num);
  // As if the user had tapped it here.
  void CopySelectItem(const std::shared_ptr<const MStampModel>& row);

 private:
  // Uses _mstamp_model_mgr unchecked for each owned item, so it may only run between SetData and
  // Destory.
  void UpdateList();
  void OnStampTypeButton(int type);
  void SetButtonColor();

  Ref<RichText> _stamp_num_text;
  Ref<Button> _close_button;
  std::vector<Ref<TabColorButton>> _type_button;  // of the types 1, 2 ...
  Ref<Vek::VekVerticalScrollView> _scroll_view;
  // Borrowed, so it has to live until Destory. Not being null also marks that SetData has taken
  // effect.
  const MStampModelMgr* _mstamp_model_mgr = nullptr;
  std::vector<int> _world_id_list;
  AddStampFunc _add_stamp_func;
  int _select_type = 1;

  ENGINE_DESCRIBE(Stamp2ListView, Component, _stamp_num_text, _close_button, _type_button, _scroll_view)
};

class Stamp2CreateListItem : public Component {
 public:
  void SetData(std::shared_ptr<CretaeStampModel> model, Action select_func, Action on_delete_call);
  // The delete button comes with the frame: it deletes the chosen stamp.
  void SetSelect(bool is_select);
  // Needs SetData first. StampItems searches by this id, so a fresh copy from AddCopy must get its
  // model before the next search.
  int GetManId() const { return _create_stamp_model->man_id; }

 private:
  Ref<Image> _image;
  Ref<Button> _button;
  Ref<SceneObject> _select_obj;
  Ref<Button> _delete_button;
  std::shared_ptr<CretaeStampModel> _create_stamp_model;

  ENGINE_DESCRIBE(Stamp2CreateListItem, Component, _image, _button, _select_obj, _delete_button)
};

// The placed stamps as a row of entries, the one at the back first. Stamp2EditManager pairs each
// change here with the same change on the canvas, so the two orders agree.
class Stamp2CreateListView : public Component {
 public:
  void AddList(std::shared_ptr<CretaeStampModel> model, Action select_func);
  void SetSelect(int man_id) { _item_list.SelectOnly(man_id); }
  // Up means towards the end of the list, which is the front. With the ids 4, 7, 9, moving 7 up
  // gives 4, 9, 7, and its object gets sibling index 3 because the template holds 0.
  void ChangePriorityUp(int man_id) { _item_list.Move(man_id, 1); }
  void ChangePriorityDown(int man_id) { _item_list.Move(man_id, -1); }
  void DeleteStamp(int man_id, SceneObject& holder) { _item_list.Delete(man_id, holder); }
  void ClearAllStamp() { _item_list.Clear(); }
  void EntryDeleteCall(Action action) { _onDeleteCall = std::move(action); }

  // ---- No screen calls these ----
  void ClearAllSelect() { _item_list.SelectNone(); }
  void DeleteAllStamp(SceneObject& holder);
  // The index is the place among the entries, held between 0 and their count. The entry comes back
  // unmarked, since Delete took its mark off.
  void UndoDelete(Stamp2CreateListItem& item, int index) { _item_list.PutBack(item, index, *_content); }

 private:
  Ref<ScrollView> _scroll_view;
  Ref<SceneObject> _content;
  Ref<Stamp2CreateListItem> _list_item_base;
  StampItems<Stamp2CreateListItem> _item_list;
  Action _onDeleteCall;

  ENGINE_DESCRIBE(Stamp2CreateListView, Component, _scroll_view, _content, _list_item_base)
};

}  // namespace tovrik
