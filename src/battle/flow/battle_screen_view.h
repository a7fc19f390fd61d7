#pragma once

class BattleView;

// Shows what the battle rules report on the scene "Battle".
BattleView& BattleScreenView();
