#pragma once

void InstallCreation();
