#pragma once

void InstallSaving();
