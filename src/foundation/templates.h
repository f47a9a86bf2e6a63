#pragma once

#include "foundation/enum.h"

#include <string>
#include <string_view>

class Node;

ENUM(eGamePrefabType, Unit, Bullet, CombatText, Effect, UI, MineUnit)

// The layers of the scene by their numbers; `Layers` tells in which order they are drawn.
ENUM(eLayerType, Default, TransparentFX, IgnoreRaycast, MineDropItem, Water, UI, MineUnit, MineDropGround, Unit, Popup,
     MessageBox, SystemPopup, Graph, OverlayEffect, WorldMap, WorldMapUI, WorldMapUnit, MessageBoxBack, WorldMapMenuUI,
     WorldMapUI2, GuildUI, GuildUIUnit, GuildNameUI, Black, SkillEffect, HibernateUI, RaidUI, BG, BottomUI, UI2)

// Things that are made many times. Those of the interface are layouts, effects stand in assets/effects, and what
// moves on the field is made by the feature that registered for it.
namespace Templates {

// Makes the content of an empty node.
using Maker = void (*)(Node* node);
// An empty name serves all names of the kind that have no maker of their own.
bool Register(eGamePrefabType kind, std::string_view name, Maker maker);
bool Exists(eGamePrefabType kind, std::string_view name);

} // namespace Templates

namespace Util {

// "Prefabs/Effect/Fireball": the name under which such things are kept.
std::string GetPrefabPath(eGamePrefabType prefabType, std::string_view prefabName);
// A new, active thing of the scene; nothing when there is no such template, which is logged.
Node* CreateGameObject(eGamePrefabType prefabType, std::string_view prefabName);

// Moves a tree to another layer. Unless forced, what stands on a guild layer stays there with all below it, and below
// a node named "Exclude" or "AssetInfo" nothing changes.
void SetLayer(Node* parent, eLayerType lt, bool setForce = false);

} // namespace Util
