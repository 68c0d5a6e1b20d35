// Made-up posts for the social network: what they show, drawn at random, and their pictures.
#pragma once

#include "src/content/FigureTables.h"
#include "src/core/Common.h"
#include "src/figure/PhotographingData.h"

#include <array>

namespace engine {
class Texture;
}

namespace tovrik {

// What stands in a picture; there is at most one background.
struct DummySnsData {
  using List = MZRPackageModelMgr::List;
  List zr_list;  // figures
  List bg_list;
  List obj_list;  // props

  // ---- No screen calls these ----
  // A line for each package.
  std::string CreateObjNameStr() const;
};

class DummyPosts {
 public:
  struct PostData {
    PhotographingData photo_data;
    std::shared_ptr<Texture> tex;
    std::shared_ptr<Texture> thumbnailTexture;
  };

  // Of what is released now.
  DummyPosts();

  std::vector<DummySnsData> CreateDummySnsDataList(int count) const;
  static std::vector<PhotographingFilterData> CreateFilterData(const DummySnsData& dummy);
  // With a picture, which has to be loaded by then.
  PostData CreatePost(const DummySnsData& dummy) const;

  void LoadDummyImg();
  std::shared_ptr<Texture> GetDummyImg() const;  // some come more often than others

  // As the user who is logged in.
  // Counts it where the server takes it.
  static Task WebApiPost(PostData post, std::shared_ptr<int> taken = nullptr);

 private:
  static constexpr int ZR_MAX_NUM = 5, BG_MAX_NUM = 1, OBJ_MAX_NUM = 5;  // one more than there are
  static constexpr size_t DUMMY_IMG_NUM = 10;

  DummySnsData::List _zr_list;
  DummySnsData::List _bg_list;
  DummySnsData::List _obj_list;
  std::vector<std::shared_ptr<Texture>> _dummy_img_list;
};

}  // namespace tovrik
