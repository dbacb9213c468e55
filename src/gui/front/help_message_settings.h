#pragma once

#include <string>

#include "engine/interface/image.h"
#include "engine/interface/rectangle.h"
#include "engine/templates/fields.h"

/// Where a help bubble stands and which control it speaks of.
struct HelpMessageSettings {
    engine::Ref<engine::SceneObject> Position;  // without one the bubble finds a place beside the control
    std::string AttentionMark;                  // key of a mark that lights up; may be empty
    engine::Ref<engine::Rectangle> CutoutRect;  // stays bright, and usable while the bubble has no button
    // The hole can have the shape of a picture: of its pixels with an alpha above the threshold, 0 to 255.
    bool UseCutoutSprite = false;
    float Threshold = 0;
    engine::Ref<engine::Image> CutoutImage;
    int Index = -1;  // among the scene's help positions, while it is shown; for the log

    void Describe(engine::Fields& fields) {
        fields.Optional("Position", Position);
        fields("AttentionMark", AttentionMark);
        fields.Optional("CutoutRect", CutoutRect);
        fields("UseCutoutSprite", UseCutoutSprite);
        fields("Threshold", Threshold);
        fields.Optional("CutoutImage", CutoutImage);
    }
};
