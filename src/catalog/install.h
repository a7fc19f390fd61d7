#pragma once

void InstallCatalog();
