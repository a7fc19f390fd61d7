#pragma once

// The points of the town map. The value is the button's id.
enum class eTownPoint { GUILD, HOME, BAR, SHOP, HILL, BATTLE, DUNGEON, MAX };

// Whether something waits for the player behind a point. Always false until the story has raised Flag_011.
bool HasTownBadge(eTownPoint point);

// The item shop sells something that the player has not looked at yet.
bool GetShopNew();
