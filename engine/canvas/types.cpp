#include "engine/canvas/types.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/counter.h"
#include "engine/canvas/field.h"
#include "engine/canvas/meter.h"
#include "engine/canvas/scroll.h"
#include "engine/canvas/slider.h"

void AddCanvasTypes(Types& types) {
    types.add<Rect, Row, Column, Grid, Mask, Canvas, Reshape, Image, Polygon, Rays, Text>();
    types.add<Button, Slider, Toggle, TextField, ScrollView, Counter, Meter>();
}
