#pragma once

void InstallField();
