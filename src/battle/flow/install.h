#pragma once

void InstallBattle();
