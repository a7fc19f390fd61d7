#pragma once

void InstallStage();
