// Templates and scenes: documents that say what objects there are.
//
//   { "name": "Window", "rect": { "size": [640, 480] }, "Question": {}, "Image": { "_sprite": "UI/window" },
//     "children": [
//       { "name": "OK", "use": "Style/Button", "text": "OK", "fills": "_ok_button" } ] }
//
// A key that is a component's class name adds that component and sets its fields; a list adds several. "use"
// puts another template there: component keys beside it then set fields of the components that its top
// already has, "set" does so for objects inside it, by path, and its "parameters" are words for what is often
// set.
//
// A field that refers to an object is filled by that object: "fills" means the nearest component above with
// such a field. Or it holds a path, or null: from the document's top, or from the component's own object when
// it begins with a dot ("./Text", "../Window/Close"). docs/architecture.md lists all keys.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"

namespace engine {

class Template : public Asset {
 public:
  // Throws JsonError, which names the document, the object and the field.
  static std::shared_ptr<Template> Read(const AssetFile& file);
  static std::shared_ptr<Template> FromDocument(const boost::json::value& document, AssetSource& source,
                                                const std::string& name);

  // A copy below `parent`, or in the active scene, named "<name>(Clone)".
  SceneObject& Instantiate(Ref<SceneObject> parent = {}) const { return _prototype->Copy(parent); }
  template <class T>
  T& Instantiate(Ref<SceneObject> parent = {}) const;

  // Outside any scene, never active. For reading, and for whoever builds templates by program.
  SceneObject& Prototype() const { return *_prototype; }
  static std::shared_ptr<Template> FromObject(std::unique_ptr<SceneObject> prototype);
  // Does to an object outside any scene what "set" does in a document.
  static void Change(SceneObject& root, const boost::json::value& changes, AssetSource& source,
                     const std::string& document);

 private:
  std::unique_ptr<SceneObject> _prototype;
};

// Files that are no documents are templates too, where their class of data assets can build objects: models.
class TemplateData : public Asset {
 public:
  virtual std::unique_ptr<SceneObject> Build() const = 0;
};

// The copy's component of that class, which must be on it.
template <class T>
T& Template::Instantiate(Ref<SceneObject> parent) const {
  return *Instantiate(parent).template Get<T>();
}

namespace detail {
// To a component that can be seen so, or to the object itself.
void ReadReference(AnyRef& field, const boost::json::value& value, const JsonContext& context,
                   SeeComponent* see);
}  // namespace detail

// References to objects and components.
template <class T>
struct JsonFormat<Ref<T>> {
  static void Read(AnyRef& field, const boost::json::value& value, const JsonContext& context) {
    if constexpr (std::same_as<T, SceneObject>)
      detail::ReadReference(field, value, context, nullptr);
    else
      detail::ReadReference(field, value, context, &SeeAs<T>);
  }
};

}  // namespace engine
