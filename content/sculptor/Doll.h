// What figures with a person's body share: bones, soft limbs, hands, faces, hair, skirts, and how hands hold
// things.
//
//   Figure girl("Sea_girl");
//   AddBody(girl, BUILD);
//   girl.SoftPair({"Arm", "Elbow", "Hand"}, SoftArm(BUILD, 0.02f), 0.02f);
//   AddFingers(girl, BUILD, SKIN);
//
// Limbs are those of the right side. Heads are made around the origin, some 0.36 metres wide, and worn
// smaller.
#pragma once

#include "content/sculptor/Figure.h"
#include "content/sculptor/Solids.h"

namespace sculptor {

// Where a person's joints are. Arms hang down with the palms to the body.
struct Build {
  float hips, waist, chest, neck, head;  // heights, above the middle between the feet
  Vec3 shoulder, elbow, wrist;
  Vec3 hip, knee, ankle;
  float hand = 1;  // times the size that fits a figure of a metre
};

// "Root", "Hips", "Waist", "Chest", "Neck", "Head", and on both sides "Arm", "Elbow", "Hand", "Thigh",
// "Knee", "Foot".
void AddBody(Figure& figure, const Build& build);

// ---- Limbs ----------------------------------------------------------------------------------

// From the shoulder to the palm, for the bones "Arm", "Elbow" and "Hand".
Shape SoftArm(const Build& build, float radius);
// From the hip to the ankle, for "Thigh" and "Knee".
Shape SoftLeg(const Build& build, float radius);
// "Thumb", "Fingers" and "FingerTips" of both hands, in the colour and finish of a shape that they belong to.
void AddFingers(Figure& figure, const Build& build, Color color, const Finish& finish = SATIN);
// "R_Hand" and "L_Hand", for what is held: it stands upright when the forearm is level.
void AddGrips(Figure& figure, const Build& build);

// ---- Heads ----------------------------------------------------------------------------------

enum class Mood { Smile, Happy, Surprised, Wink, Dreamy, Asleep, Bold, Sad };

struct FaceColors {
  Color skin, blush;
  Color iris_above, iris_below;
  Color lash, brow, lips;
  float eyes = 1;  // their size
};

// A finish for Figure::Swap. It has to outlast the figure's files: keep it in a static.
Finish Face(const std::string& name, Mood mood, const FaceColors& colors);
// What it goes on.
Shape FaceShape();

// A lock of hair runs from the crown down to its tip, flat on the head.
struct Lock {
  float angle;  // where it ends, from the front to the right, degrees
  float width;
  float tip;        // its height
  float sweep = 0;  // how far it turns on its way
  float out = 0;    // how far the tip stands off
  float lift = 0;   // over the other locks
};
Shape HairCap();  // all of the head but the face
Shape HairLock(const Lock& lock);

// ---- Clothes --------------------------------------------------------------------------------

// Bones "SkirtFront", "R_Skirt", "SkirtBack" and "L_Skirt" at the waist, with the skirt in four sections that
// go over into each other.
void AddSkirt(Figure& figure, const Shape& skirt, float height, float radius);

// ---- Poses ----------------------------------------------------------------------------------

Pose& Grip(Pose& pose, const std::string& side);  // closes the hand "R_" or "L_" around what it holds
Pose& Relax(Pose& pose);                          // both hands, a little bent

}  // namespace sculptor
