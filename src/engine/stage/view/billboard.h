#pragma once

#include "engine/base/objects/listed.h"

class Painter;
struct Transform;

// Shows canvas content on a map: a figure, a chest, an effect, a marker on the ground. The graphics on its object and
// below it are drawn as on a canvas, facing the camera, with the object's origin at its world position. The places of
// its children are in canvas units, so animators, alpha groups and particle effects work as they do on a screen:
//
//     <object name="View">
//         <Billboard shadow="1"/>
//         <image name="Body" size="400,400" pivot="0.5,0.4"/>
//     </object>
class Billboard final : public Listed<Billboard> {
public:
    float unit = 0.01625f;      // map units per canvas unit; the default suits the figure sheets
    float shadow = 0;           // width of its blob shadow in map units; 0 for none
    float radius = 2.5f;        // of a sphere around its origin that contains all of it, in map units
    float lean = 0;             // degrees by which it is tilted away from facing the camera, which foreshortens it
    bool flat = false;          // drawn on the ground, north up, below everything upright
    bool lit = true;            // tinted by the map's light at its foot
    bool showsThrough = false;  // stays faintly visible behind trees and cliffs; meant for the player

    // Whether the main camera draws it from where both are now. Cameras move in the late update, so in an update this
    // is what the last frame showed. Needs no window.
    bool WasDrawn() const;

    // Draws its content. `toCanvas` leads from its own canvas units to the screen's.
    void Draw(Painter& painter, const Transform& toCanvas, float alpha) const;

    void Fields(auto& f) {
        f("unit", unit);
        f("shadow", shadow);
        f("radius", radius);
        f("flat", flat);
        f("lit", lit);
        f("showsThrough", showsThrough);
    }
};
