/*
 * Copies the info's answers once, when an effect is made; the magic type comes from the caller,
 * not from the info.
 */
#include "characters/effects/character_effect_data.h"

CharacterEffectData::CharacterEffectData(const CharacterEffectInfo& info, EffectMagicType magic)
    : effect_source(info.Source()),
      parameter_type(info.ParameterType()),
      stat_type(info.StatType()),
      kind(info.Kind()),
      apply_type(info.ApplyType()),
      magic_type(magic),
      gui_type(info.GUIType()),
      power(info.Power()),
      effect_type(info.EffectType()) {}
