#include "game/presentation/hud/types.h"
#include "game/presentation/hud/car_blip.h"
#include "game/presentation/hud/car_readouts.h"
#include "game/presentation/hud/clear_of_thumbs.h"
#include "game/presentation/hud/component_monitor.h"
#include "game/presentation/hud/driver_info.h"
#include "game/presentation/hud/driver_info_tracker.h"
#include "game/presentation/hud/emoji_generator.h"
#include "game/presentation/hud/event_complete.h"
#include "game/presentation/hud/grid_cards.h"
#include "game/presentation/hud/hud_map.h"
#include "game/presentation/hud/lap_time.h"
#include "game/presentation/hud/location_tracker.h"
#include "game/presentation/hud/position_readout.h"
#include "game/presentation/hud/proximity_alert.h"
#include "game/presentation/hud/race_display.h"
#include "game/presentation/hud/race_notes.h"
#include "game/presentation/hud/race_timer.h"
#include "game/presentation/hud/racing_line.h"
#include "game/presentation/hud/radio_panel.h"
#include "game/presentation/hud/radley_wall.h"
#include "game/presentation/hud/sign_room.h"
#include "game/presentation/hud/speedlines.h"
#include "game/presentation/hud/track_map.h"

void AddHudTypes(Types& types) {
    types.add<LapTime, RaceTimer, RaceDisplay, PositionReadout, ClearOfThumbs, RewindBar, CameraName>();
    types.add<Speedometer, FuelGauge, SlipstreamGauge, TyreMonitor, ComponentMonitor>();
    types.add<HUDMap, CarBlip, TrackMap, RacingLine, RadioPanel, RadleyWall, SpeedlinesEffect>();
    types.add<DriverInfo, GridCards, DriverInfoTracker, LocationTracker, ProximityAlert, EmojiGenerator>();
    types.add<SignRoom, EventCompleteMessage>();
}
