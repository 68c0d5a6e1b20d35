/*
 * Builds trees of objects from JSON documents, or from data of other asset types, and keeps each
 * as the prototype of a template. A TemplateReader makes an object or copies it from a used
 * template, adds it to its parent and reads its keys, going down into the children. Component
 * fields are only queued meanwhile, with their components disabled. Once the tree stands,
 * SetFields adds the references that "fills" asks for, reads the queued fields, in which
 * references are looked up by path, and enables the components last. Parameters are kept by object
 * and turned into "set" changes when a document uses them.
 */
#include "engine/core/Template.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Project.h"

namespace engine {

namespace json = boost::json;

ENGINE_ASSET(Template, ".json", ".glb")

namespace {

// Anchors by name; the pivot follows unless the document sets it.
struct AnchorName {
  const char* name;
  Vec2 min, max, pivot;
};
// Shares of the parent, x from the left and y from the bottom. An axis with equal min and max is
// pinned to a point; one with 0 and 1 is filled.
constexpr AnchorName ANCHORS[] = {
    {"fill", {0, 0}, {1, 1}, {.5, .5}},          {"center", {.5, .5}, {.5, .5}, {.5, .5}},
    {"top", {.5, 1}, {.5, 1}, {.5, 1}},          {"bottom", {.5, 0}, {.5, 0}, {.5, 0}},
    {"left", {0, .5}, {0, .5}, {0, .5}},         {"right", {1, .5}, {1, .5}, {1, .5}},
    {"top_left", {0, 1}, {0, 1}, {0, 1}},        {"top_right", {1, 1}, {1, 1}, {1, 1}},
    {"bottom_left", {0, 0}, {0, 0}, {0, 0}},     {"bottom_right", {1, 0}, {1, 0}, {1, 0}},
    {"fill_top", {0, 1}, {1, 1}, {.5, 1}},       {"fill_bottom", {0, 0}, {1, 0}, {.5, 0}},
    {"fill_left", {0, 0}, {0, 1}, {0, .5}},      {"fill_right", {1, 0}, {1, 1}, {1, .5}},
    {"fill_middle", {0, .5}, {1, .5}, {.5, .5}}, {"fill_center", {.5, 0}, {.5, 1}, {.5, .5}},
};

// The anchor is applied first wherever it stands; the other keys follow in the order of the
// document and may override it. With "anchor": "fill_top" and "size": [0, 40] the anchors become
// (0, 1) and (1, 1), the pivot (.5, 1) and the size delta (0, 40): a strip along the top, as wide
// as the parent and 40 high.
void ReadRect(UiRect& rect, const json::object& fields) {
  const auto number_pair = [](const json::value& value) {
    Vec2 pair{0};
    ReadValue(pair, value);
    return pair;
  };
  Vec2 min = rect.AnchorMin();
  Vec2 max = rect.AnchorMax();
  const auto* anchor = fields.if_contains("anchor");
  // A size alone, for what fills its parent, means a place of that size: not as much beyond the parent.
  const bool is_sized = fields.contains("size") && !fields.contains("anchor_min") &&
                        !fields.contains("anchor_max") && min == Vec2(0) && max == Vec2(1);
  if (anchor != nullptr || is_sized) {
    // Stays when only a size is given: "size": [100, 50] on a rectangle that fills its parent then
    // gives 100 by 50 in the middle.
    std::string name = "center";
    if (anchor != nullptr) ReadValue(name, *anchor);
    const auto* found = std::find_if(std::begin(ANCHORS), std::end(ANCHORS),
                                     [&](const auto& each) { return each.name == name; });
    if (found == std::end(ANCHORS)) throw JsonError("there is no anchor \"" + name + "\"", "rect");
    min = found->min;
    max = found->max;
    rect.SetPivot(found->pivot);
    rect.SetAnchors(min, max);
    // Along a filled axis the size is what goes beyond the parent.
    rect.SetSizeDelta({min.x == max.x ? rect.SizeDelta().x : 0, min.y == max.y ? rect.SizeDelta().y : 0});
    rect.SetAnchoredPosition(Vec2(0));
  }
  for (const auto& [key, value] : fields) {
    // Either corner can be given alone; the other keeps what the anchor or the rectangle had.
    if (key == "anchor_min" || key == "anchor_max") {
      (key == "anchor_min" ? min : max) = number_pair(value);
      rect.SetAnchors(min, max);
    } else if (key == "pivot") {
      rect.SetPivot(number_pair(value));
    } else if (key == "position") {
      rect.SetAnchoredPosition(number_pair(value));
    } else if (key == "size") {
      rect.SetSizeDelta(number_pair(value));
    } else if (key == "margin") {  // left, bottom, right, top; or one number for all
      std::array<float, 4> margin{};
      if (value.is_array())
        ReadValue(margin, value);
      else
        margin.fill(static_cast<float>(detail::NumberIn(value)));
      // Margins count only along an axis that is stretched at this point, so "anchor_min" and
      // "anchor_max" must stand before "margin" in the document. A margin of 10 on a filled
      // rectangle sets the offsets (10, 10) and (-10, -10).
      if (min.x != max.x) {
        rect.SetOffsetMin({margin[0], rect.OffsetMin().y});
        rect.SetOffsetMax({-margin[2], rect.OffsetMax().y});
      }
      if (min.y != max.y) {
        rect.SetOffsetMin({rect.OffsetMin().x, margin[1]});
        rect.SetOffsetMax({rect.OffsetMax().x, -margin[3]});
      }
    } else if (key != "anchor") {
      throw JsonError("a rectangle has no such key", "rect." + std::string(key));
    }
  }
}

// The changes of a parameter, with the value in the places that it marks.
json::value Given(const json::value& changes, const json::value& value) {
  // Only a string that is exactly "$" is a marked place; inside a longer text it stays as it is,
  // and so do the keys of objects.
  if (const auto* text = changes.if_string()) return *text == "$" ? value : changes;
  if (const auto* list = changes.if_array()) {
    json::array given;
    for (const json::value& item : *list) given.push_back(Given(item, value));
    return given;
  }
  if (const auto* fields = changes.if_object()) {
    json::object given;
    for (const auto& [key, field] : *fields) given[key] = Given(field, value);
    return given;
  }
  return changes;
}

// The object of a tree that stands where `inner` stands in another one like it.
SceneObject& Counterpart(const SceneObject& inner, const SceneObject& top, SceneObject& top_of_other) {
  // Climbs to `top` and comes back down by sibling index in the other tree. Both need the same
  // children in the same order, and `inner` must be `top` or stand below it.
  if (&inner == &top) return top_of_other;
  return *Counterpart(*inner.Parent(), top, top_of_other).Child(inner.SiblingIndex());
}

// The result can be given to Find on `top`: "" for `top` itself, "A/B" for B in its child A. The
// climb ends only at `top`, so the object must stand there or below.
std::string PathBelow(const SceneObject& top, const SceneObject& object) {
  if (&object == &top) return "";
  const std::string above = PathBelow(top, *object.Parent());
  return above.empty() ? object.Name() : above + "/" + object.Name();
}

// Component classes are capitalised; other keys are ours, or parameters.
bool IsWord(std::string_view key) {
  return !key.empty() && key.front() >= 'a' && key.front() <= 'z';
}

// Names that a parameter can't have, because ReadKey tests for them before it looks for
// parameters. A key added there belongs here too.
constexpr std::string_view KEYS[] = {"name",     "use",   "active",   "layer", "rect",  "position",
                                     "rotation", "scale", "children", "set",   "fills", "parameters"};

// By name, what each parameter changes: of a template's top, and of objects inside that use others.
using Parameters = std::unordered_map<const SceneObject*, std::shared_ptr<const json::object>>;

// Knows what can be given to it. A model takes nothing.
struct DocumentTemplate : Template {
  // The keys are objects of the prototype. MakeObject has to translate them for each copy.
  Parameters parameters;
};

// Reads one document. The tree is built first and the fields are set last, so that a field can refer to any
// object.
class TemplateReader {
 public:
  TemplateReader(AssetSource& source, std::string document)
      : _source(source), _document(std::move(document)) {}

  std::unique_ptr<SceneObject> Read(const json::value& value) {
    const json::object& document = ObjectOf(value, _document);
    std::unique_ptr<SceneObject> root = MakeObject(document);
    Fill(*root, document);
    SetFields(*root);
    return root;
  }
  Parameters TakeParameters() { return std::move(_parameters); }

  // Reads the changes like the value of a "set" key on the root: paths from the root, each with
  // keys for the object found there.
  void Change(SceneObject& root, const json::value& changes) {
    In(root, [&] { ReadKey(root, "set", changes); });
    SetFields(root);
  }

 private:
  // One component can have several entries, when a "set" or a "fills" adds to what its object
  // says. They are read in the order in which they were queued.
  struct PendingFields {
    Component* component;
    json::object fields;
    bool enabled;
  };
  struct Filling {
    const SceneObject* object;
    std::string field;
  };

  void SetFields(const SceneObject& root) {
    // Has to come before the loop, because it appends to `_pending`.
    NameFilledFields(root);
    for (const PendingFields& pending : _pending) {
      const JsonContext context{&root, &_source, &pending.component->Owner()};
      const std::string& name = pending.component->Type().name;
      In(pending.component->Owner(), [&] {
        detail::At(name.c_str(),
                   [&] { pending.component->Type().Read(*pending.component, pending.fields, context); });
      });
    }
    // A separate loop, so that no component starts to work while another still lacks its fields.
    for (const PendingFields& pending : _pending) pending.component->SetEnabled(pending.enabled);
  }

  // The fields that objects fill, as if the document named those objects there.
  using FilledFields = std::vector<std::pair<Component*, json::object>>;

  // Gathers first and queues afterwards. If each object were queued at once, the second one to
  // fill a list would find the field in `_pending` and be refused, as if the document had named
  // it.
  void NameFilledFields(const SceneObject& root) {
    FilledFields filled;
    for (const auto& [object, field] : _fillings)
      In(*object, [&] {
        detail::At(("fills " + field).c_str(), [&] { NameFilledField(*object, field, root, filled); });
      });
    for (auto& [component, fields] : filled) AddFields(*component, std::move(fields));
  }

  void NameFilledField(const SceneObject& object, const std::string& field, const SceneObject& root,
                       FilledFields& filled) const {
    Component& component = FindComponentToFill(object, field, root);
    auto known = std::ranges::find(filled, &component, &FilledFields::value_type::first);
    if (known == filled.end()) known = filled.insert(known, {&component, {}});
    // Null until a first object fills the field.
    json::value& value = known->second[field];
    // A field whose remap is the one for a single reference takes one object; other fields with a
    // remap are treated as lists. If A and B below the root both fill a list, it becomes ["A",
    // "B"]; with a single reference the second one throws.
    const bool is_list = component.Type().TypeOfField(field)->remap != &ReferenceOperations::Remap;
    const bool is_named = std::ranges::any_of(_pending, [&](const PendingFields& pending) {
      return pending.component == &component && pending.fields.contains(field);
    });
    if (is_named || (!is_list && !value.is_null()))
      throw JsonError(component.Type().name + " of " + component.Owner().Path() +
                      " has another object there");

    // The reference is looked up by this path later, and Find takes the first of equal names, so
    // the path must lead back to this very object.
    const std::string path = PathBelow(root, object);
    if (root.Find(path) != &object) throw JsonError("another object beside it has the same name");
    if (!is_list)
      value = path;
    else if (value.is_null())
      value = json::array{path};
    else
      value.get_array().emplace_back(path);
  }

  // On the nearest object above that has one with such a field, or else on one that stands at the top.
  static Component& FindComponentToFill(const SceneObject& object, const std::string& field,
                                        const SceneObject& root) {
    std::vector<Component*> found;
    const auto look_at = [&](const SceneObject& above) {
      for (const auto& component : above.Components()) {
        const FieldType* type = component->Type().TypeOfField(field);
        // Fields without a remap don't count, even when the name fits.
        if (type != nullptr && type->remap != nullptr) found.push_back(component.get());
      }
    };
    // Each object is looked at completely before the climb stops, so two fitting components on the
    // same object are both found and reported as ambiguous.
    for (Ref<SceneObject> above = object.Parent(); above && found.empty(); above = above->Parent())
      look_at(*above);
    if (found.empty())
      for (const SceneObject& at_top : root.Children())
        if (&at_top != &object) look_at(at_top);
    if (found.empty()) throw JsonError("no component above it or at the top has such a field");
    if (found.size() > 1)
      throw JsonError("both " + found[0]->Type().name + " and " + found[1]->Type().name +
                      " have such a field");
    return *found[0];
  }

  static const json::object& ObjectOf(const json::value& value, const std::string& place) {
    if (const auto* object = value.if_object()) return *object;
    throw JsonError("an object is expected here", place);
  }

  // Names the document and the object in what goes wrong inside.
  template <class Call>
  void In(const SceneObject& object, Call&& call) {
    try {
      call();
    } catch (const JsonError& error) {
      // Calls nest along the tree. An error that already begins with the document's name was
      // completed by an inner call, which knew the object more closely.
      if (error.Place().starts_with(_document)) throw;
      throw JsonError(error.Reason(),
                      _document + ", " + object.Path() + (error.Place().empty() ? "" : ", " + error.Place()));
    }
  }

  std::unique_ptr<SceneObject> MakeObject(const json::object& fields) {
    std::unique_ptr<SceneObject> object;
    // Stands for a missing name. That is allowed only with "use", where the copy then keeps the
    // name of the template's top.
    std::string name = "?";
    if (const auto* given = fields.if_contains("name")) ReadValue(name, *given);
    if (const auto* use = fields.if_contains("use")) {
      std::string path;
      ReadValue(path, *use);
      const auto used = _source.Load<Template>(path);
      if (!used) throw JsonError("the template \"" + path + "\" can't be used", _document + ", " + name);
      object = Copying::CopyTree(used->Prototype());
      // Moves the parameters from the objects of the prototype to those of the copy. Objects
      // further down are included, so a parameter of this template can set one of a template that
      // it uses inside.
      if (const auto* document = dynamic_cast<const DocumentTemplate*>(used.get()))
        for (const auto& [inner, parameters] : document->parameters)
          _parameters[&Counterpart(*inner, used->Prototype(), *object)] = parameters;
      if (name != "?") object->SetName(name);
    } else {
      if (name == "?") throw JsonError("an object has no name", _document);
      object = std::make_unique<SceneObject>(name);
    }
    return object;
  }

  void Fill(SceneObject& object, const json::object& fields) {
    In(object, [&] {
      // Below a UI object stand UI objects, unless the document says "rect": null.
      const Ref<SceneObject> parent = object.Parent();
      // Needs the parent, so a child must be added to it before it is filled. "rect": null counts
      // as containing the key and so prevents the rectangle.
      if (parent && parent->HasRect() && !object.HasRect() && !fields.contains("rect"))
        object.AddRect().Fill();
      const bool had_rect = object.HasRect();
      // The order of the document matters: a "set" finds only objects that came with the used
      // template or that an earlier key has made.
      for (const auto& [key, value] : fields) ReadKey(object, std::string(key), value);
      // The top of a template that became a UI object by what it shows fills whatever it is put into.
      if (!had_rect && object.HasRect() && !fields.contains("rect")) object.Rect().Fill();
    });
  }

  void ReadKey(SceneObject& object, const std::string& key, const json::value& value) {
    // MakeObject has read these already.
    if (key == "name" || key == "use") return;
    if (key == "active") {
      bool active = true;
      ReadValue(active, value);
      object.SetActive(active);
    } else if (key == "layer") {
      std::string name;
      ReadValue(name, value);
      object.SetLayerOfAll(Project::LayerNumber(name));
    } else if (key == "rect") {
      if (!value.is_null()) ReadRect(object.AddRect(), ObjectOf(value, "rect"));
    } else if (key == "position") {
      Vec3 position{0};
      detail::At("position", [&] { ReadValue(position, value); });
      object.SetLocalPosition(position);
    } else if (key == "rotation") {
      Vec3 degrees{0};
      detail::At("rotation", [&] { ReadValue(degrees, value); });
      object.SetLocalEuler(degrees);
    } else if (key == "scale") {
      Vec3 scale{1};
      if (value.is_number())
        scale = Vec3(static_cast<float>(detail::NumberIn(value)));
      else
        detail::At("scale", [&] { ReadValue(scale, value); });
      object.SetLocalScale(scale);
    } else if (key == "children") {
      for (const json::value& item : detail::ArrayIn(value)) {
        const json::object& child_fields = ObjectOf(item, "children");
        std::unique_ptr<SceneObject> made = MakeObject(child_fields);
        // A used template keeps its own layers. Other children start on their parent's, which a
        // "layer" key of their own can still change in Fill.
        if (!child_fields.contains("use")) made->SetLayer(object.Layer());
        SceneObject& child = object.AddChild(std::move(made));
        Fill(child, child_fields);
      }
    } else if (key == "set") {
      for (const auto& [path, changes] : ObjectOf(value, "set")) {
        // The path "" or "." is the object itself, so a parameter can also change the top of its
        // template.
        const Ref<SceneObject> target = object.Find(path);
        if (!target) throw JsonError("there is no object \"" + std::string(path) + "\"", "set");
        for (const auto& [inner_key, inner] : ObjectOf(changes, "set")) {
          // ReadKey passes over names, so renaming happens here. Paths that follow must use the
          // new name.
          if (inner_key == "name")
            target->SetName(std::string(inner.as_string()));
          else
            ReadKey(*target, std::string(inner_key), inner);
        }
      }
    } else if (key == "fills") {
      std::vector<std::string> fields(1);
      detail::At("fills", [&] {
        if (value.is_array())
          ReadValue(fields, value);
        else
          ReadValue(fields[0], value);
      });
      // Only noted, since the component that has the field may be read later.
      for (std::string& field : fields) _fillings.push_back({&object, std::move(field)});
    } else if (key == "parameters") {
      AddParameters(object, ObjectOf(value, key));
    } else if (IsWord(key)) {
      // A parameter is a "set" with gaps. If "shown" is declared as {"Icon": {"active": "$"}},
      // then "shown": false acts like "set": {"Icon": {"active": false}}.
      ReadKey(object, "set", Given(FindParameter(object, key), value));
    } else {
      ReadComponents(object, key, value);
    }
  }

  // Beside those of the template that the object uses.
  void AddParameters(const SceneObject& object, const json::object& added) {
    auto& parameters = _parameters[&object];
    // The present ones may be shared with the template and its other copies, so they are copied
    // and replaced, not changed in place. An equal name takes the new changes.
    json::object all = parameters ? *parameters : json::object();
    for (const auto& [name, changes] : added) {
      if (!IsWord(name) || std::ranges::find(KEYS, std::string_view(name)) != std::end(KEYS))
        throw JsonError("a parameter can't have this name", "parameters." + std::string(name));
      all[name] = changes;
    }
    parameters = std::make_shared<const json::object>(std::move(all));
  }

  const json::value& FindParameter(const SceneObject& object, const std::string& name) const {
    // Gathered only for the message, which lists the parameters that the object does have.
    std::string known;
    if (const auto parameters = _parameters.find(&object); parameters != _parameters.end()) {
      if (const json::value* changes = parameters->second->if_contains(name)) return *changes;
      for (const auto& [each, changes] : *parameters->second)
        known += (known.empty() ? "" : ", ") + std::string(each);
    }
    throw JsonError("there is no key \"" + name + "\"" +
                    (known.empty() ? "" : ", and its parameters are " + known));
  }

  void ReadComponents(SceneObject& object, const std::string& name, const json::value& value) {
    const ComponentType* type = ComponentType::Find(name);
    if (type == nullptr) throw JsonError("there is no component class or key \"" + name + "\"");
    // A list adds a new component for each item, even beside one that is already there. A single
    // object changes the last present component of exactly this class, and adds one only when
    // there is none.
    if (const auto* several = value.if_array()) {
      for (const json::value& item : *several) AddFields(object.Add(*type), ObjectOf(item, name));
      return;
    }
    Component* component = nullptr;
    for (const auto& present : object.Components())
      if (&present->Type() == type) component = present.get();
    AddFields(component ? *component : object.Add(*type), ObjectOf(value, name));
  }

  void AddFields(Component& component, json::object fields) {
    // A component that was queued before is disabled by now, so IsEnabled would give the wrong
    // answer. Its first entry holds the wanted state and is kept up to date: after "enabled":
    // false, a later entry that doesn't mention it stays false.
    const auto known = std::ranges::find(_pending, &component, &PendingFields::component);
    bool enabled = known != _pending.end() ? known->enabled : component.IsEnabled();
    if (const auto* value = fields.if_contains("enabled")) {
      ReadValue(enabled, *value);
      // Taken out because it is handled here and isn't passed on as a field of the class.
      fields.erase("enabled");
      if (known != _pending.end()) known->enabled = enabled;
    }
    // Until it knows its fields it does nothing: a layout group would lay out what isn't its business.
    component.SetEnabled(false);
    _pending.push_back({&component, std::move(fields), enabled});
  }

  AssetSource& _source;
  std::string _document;
  std::vector<PendingFields> _pending;
  std::vector<Filling> _fillings;
  Parameters _parameters;
};

}  // namespace

namespace {

// Throws when there is none; the message says so where a dot was forgotten.
Ref<SceneObject> FindReferredObject(const std::string& path, const JsonContext& context) {
  const auto find = [&path](const SceneObject* start) { return start ? start->Find(path) : nullptr; };
  // A path with a leading dot starts at the component's owner, others at the root. If "Icon" is
  // missing below the root but stands below the owner, the message suggests "./Icon".
  const bool is_from_owner = path.starts_with('.');
  if (const Ref<SceneObject> found = find(is_from_owner ? context.owner : context.root)) return found;
  const bool is_below_owner = !is_from_owner && find(context.owner);
  throw JsonError("there is no object \"" + path + "\"" + (is_below_owner ? ", but \"./" + path + "\"" : ""));
}

void CollectBelow(const SceneObject& object, SeeComponent* see, std::vector<const Component*>& found) {
  for (const SceneObject& child : object.Children()) {
    // Counts one component an object, so two on the same child don't make a reference ambiguous.
    if (const Component* component = child.FindComponent(see).first) found.push_back(component);
    CollectBelow(child, see, found);
  }
}

// The object's own, or else the only one below it.
const Component& FindReferredComponent(const SceneObject& object, SeeComponent* see,
                                       const std::string& path) {
  // The object's own component wins, whatever stands below it.
  if (const Component* own = object.FindComponent(see).first) return *own;
  std::vector<const Component*> below;
  CollectBelow(object, see, below);
  if (below.empty()) throw JsonError("\"" + path + "\" has no component of that class");
  if (below.size() > 1)
    throw JsonError("\"" + path + "\" has several components of that class, on \"" +
                    PathBelow(object, below[0]->Owner()) + "\" and \"" +
                    PathBelow(object, below[1]->Owner()) + "\"");
  return *below[0];
}

}  // namespace

// Null clears the field. Without `see` the field takes the object itself, otherwise a component on
// it or below it. A path that leads to nothing throws, so the field isn't left empty unnoticed.
void detail::ReadReference(AnyRef& field, const json::value& value, const JsonContext& context,
                           SeeComponent* see) {
  if (value.is_null()) {
    field = AnyRef();
    return;
  }
  std::string path;
  ReadValue(path, value);
  const Ref<SceneObject> object = FindReferredObject(path, context);
  field = see == nullptr ? AnyRef(*object) : AnyRef(FindReferredComponent(*object, see, path));
}

std::shared_ptr<Template> Template::Read(const AssetFile& file) {
  // Files of a type that has data are loaded as that type and built into a tree; the rest are
  // parsed as JSON. The result is null when the loaded data can't build a template.
  if (const AssetType* type = AssetType::OfData(file.path)) {
    const auto data = std::dynamic_pointer_cast<TemplateData>(file.source.LoadAs(file, *type));
    return data ? FromObject(data->Build()) : nullptr;
  }
  return FromDocument(ParseJson(file.bytes), file.source, file.path);
}

// Works with a new reader, so parameter names are known only for objects that these changes
// themselves make or give parameters.
void Template::Change(SceneObject& root, const json::value& changes, AssetSource& source,
                      const std::string& document) {
  TemplateReader(source, document).Change(root, changes);
}

std::shared_ptr<Template> Template::FromDocument(const json::value& document, AssetSource& source,
                                                 const std::string& name) {
  TemplateReader reader(source, name);
  auto result = std::make_shared<DocumentTemplate>();
  result->_prototype = reader.Read(document);
  // Only after Read, which gathers them. They point to objects of the prototype, and those stay
  // where they are when its pointer is moved.
  result->parameters = reader.TakeParameters();
  result->SetName(result->_prototype->Name());
  return result;
}

std::shared_ptr<Template> Template::FromObject(std::unique_ptr<SceneObject> prototype) {
  auto result = std::make_shared<Template>();
  // The name has to be taken before the prototype is moved away.
  result->SetName(prototype->Name());
  result->_prototype = std::move(prototype);
  return result;
}

}  // namespace engine
