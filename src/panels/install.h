#pragma once

void InstallPanels();
