#pragma once

void InstallUi();
