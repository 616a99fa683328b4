#include "game/car/types.h"
#include "game/car/environment.h"
#include "game/car/failures.h"
#include "game/car/nudges.h"
#include "game/car/respawn.h"
#include "game/car/rewind/rewind.h"
#include "game/car/route/waypoint.h"
#include "game/car/training/cornering_trainer.h"
#include "game/car/vehicle.h"
#include "game/presentation/big_screens.h"
#include "game/presentation/camera_pairs.h"
#include "game/presentation/camera_selector.h"
#include "game/presentation/car_noises.h"
#include "game/presentation/doubles.h"
#include "game/presentation/emitters.h"
#include "game/presentation/finish_photo.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/grandstand.h"
#include "game/presentation/in_race_feedback.h"
#include "game/presentation/performance_modulator.h"
#include "game/presentation/relays.h"
#include "game/presentation/spectator.h"
#include "game/presentation/television.h"

void AddCarTypes(Types& types) {
    types.add<MRC::Environment, Waypoint, Vehicle, CarControl, Steering, CorneringCurve, CorneringTrainer>();
    types.add<Engine, FuelTank, Gearbox, Brakes, Chassis, Wing, Tyre, TractionControl, Slipstream,
              GiveSlipstream, TrackDistanceCounter>();
    types.add<ResetCarMonitor, RespawnUI, PlayerMechanicalFailure, MechanicalFailure, NudgeTrackPosition,
              FudgeWorldCollider>();
    types.add<Rewind, RecordRigid, RecordTransform, RecordPitStop>();
    types.add<CarNoises, FollowCam, InRaceFeedback, CameraSelector, SpectatorCam, Spectacle, Television,
              BigScreens, SpectateHack>();
    types.add<NoiseMaker, RandomNoise, PathTracker, SoundSequence, BarSFX, CheeringController, OccasionalSFX,
              Grandstand, FinishLinePhoto>();
    types.add<TrackTransform, RotationOffset, ArcadeCar, CarTweener, EventRelay, TextureToggle>();
    types.add<LockToActive, BillboardReference, RemoteCarTracker, AnimationSpeedOffset, RespawnPoint>();
    types.add<SyncCamera, PerspectiveTracker, CameraStackRecord, ProfileCameraStackRecord,
              MenuCameraStackRecord>();
}
