#pragma once

void InstallTown();

// The parts of InstallTown, each in the folder of its facility.
void InstallTemple();
void InstallShop();
void InstallGuild();
void InstallTavern();
void InstallArena();
