#pragma once

void InstallMenu();
