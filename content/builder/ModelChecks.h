// What can be wrong with a model, told to whoever made it.
#pragma once

#include "engine/core/SceneObject.h"
#include "src/content/GalleryTables.h"
#include "src/figure/ZRPackage.h"

#include <boost/json.hpp>

#include <functional>
#include <string>
#include <vector>

namespace builder {

using Tell = std::function<void(const std::string& fault)>;

// Why a file can't be a model, as its maker would put it right; "" when nothing is found.
std::string WhyNoModel(const std::string& glb);

// Which picture in a model can't be read; "" when all can.
std::string WhyNoPicture(const std::string& glb);

// ": did you mean …?", where one of the known names is nearly the same.
std::string DidYouMean(const std::string& name, const std::vector<std::string>& known);

// What is wrong with the document beside a model: names the class that an object lacks, where a field of a
// component refers to it, and the object that was meant by a misspelt name.
std::string Explained(std::string fault, const std::string& glb);

struct PackageNeeds {
  std::string name;
  tovrik::ZRPackage::ZR_TYPE type;
  tovrik::ZRPackage::ZR_TYPE_SUB sub_type;
  std::vector<std::string> parts;  // that the tables name
  std::vector<int> lights;         // by their numbers
};
// These take a model that stands in a scene, and throw when there is nothing to see. What the document beside
// the model says wrong, or doesn't say, is told apart.
void CheckPackage(engine::SceneObject& model, const PackageNeeds& needs, const Tell& tell,
                  const Tell& tell_of_document);
void CheckPose(engine::SceneObject& model, const boost::json::value& pose, const Tell& tell);
void CheckRoomPart(engine::SceneObject& model, const tovrik::MGalleryObjModel& row, const Tell& tell);

}  // namespace builder
