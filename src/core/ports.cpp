#include "core/ports.h"

Ports& ThePorts() {
    static Ports ports;
    return ports;
}
