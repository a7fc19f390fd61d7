#pragma once

// Registers the components of this folder and sets the ports that it provides.
void InstallTown();

// The parts of InstallTown, each in the folder of its facility.
void InstallTemple();
void InstallShop();
void InstallGuild();
void InstallTavern();
void InstallArena();
