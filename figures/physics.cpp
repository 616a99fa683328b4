// Ten cars on a hilly track of 4 km, 120,000 triangles: how many times faster than real time they go, and
// whether the same run gives the same bits.
#include "engine/physics/physics.h"
#include "engine/physics/body.h"
#include "engine/physics/wheel.h"
#include "engine/scene/world.h"
#include "figures/figure.h"
#include <cmath>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <iostream>

namespace {
constexpr int Cars = 10, Rows = 4000;
constexpr int Ground = 0, Bodies = 1, Walls = 2;

struct Line { // the middle of the road, a point each metre
    std::vector<Vec3> points, sides;
    Line() {
        const auto place = [](double a) {
            const double r = 810 * (1 + 0.22 * std::sin(3 * a) + 0.07 * std::sin(5 * a + 1));
            return Vec3(r * std::sin(a), 14 * std::sin(2 * a) + 6 * std::sin(7 * a), r * std::cos(a));
        };
        constexpr int Fine = 400'000;
        std::vector<double> passed{0};
        for (int i = 1; i <= Fine; ++i)
            passed.push_back(passed.back() +
                             glm::distance(place(2 * M_PI * i / Fine), place(2 * M_PI * (i - 1) / Fine)));
        for (int row = 0, i = 0; row < Rows; ++row) {
            while (passed[static_cast<std::size_t>(i)] < passed.back() * row / Rows)
                ++i;
            points.push_back(place(2 * M_PI * i / Fine));
        }
        for (int row = 0; row < Rows; ++row) {
            const Vec3 way = At(row + 1) - At(row - 1);
            sides.push_back(glm::normalize(Vec3(way.z, 0, -way.x)));
        }
    }
    static std::size_t Wrap(int row) { return static_cast<std::size_t>((row % Rows + Rows) % Rows); }
    Vec3 At(int row, float across = 0) const {
        return points[Wrap(row)] + (across == 0 ? Vec3(0) : sides[Wrap(row)] * across);
    }
};

struct Car {
    Ref<Body> body;
    List<Ref<Wheel>> wheels;
    int row = 0;
    float lane = 0;
};

class Race {
public:
    World world;
    Physics& physics = world.Use<Physics>();
    List<Car> cars;

    Race(const Line& line, int apart, float across) : line(line) {
        AddStrip({-20, -16, -12, -10, -9, -6, -3, 0, 3, 6, 9, 10, 12, 16, 20}, Ground);
        AddWall(19);
        AddWall(-19);
        for (int i = 0; i < Cars; ++i)
            AddCar(60 - i * apart, i % 2 ? across : -across);
    }
    void Step() {
        for (Car& car : cars)
            Drive(car);
        world.Frame(Clock::Step);
    }
    std::uint64_t Hash() const {
        std::uint64_t hash = 1469598103934665603ull;
        for (const Car& car : cars) {
            const Pose pose = car.body->GetPose();
            const Vec3 values[] = {pose.position, pose.Forward(), car.body->Velocity()};
            unsigned char bytes[sizeof values];
            std::memcpy(bytes, values, sizeof values);
            for (unsigned char byte : bytes)
                hash = (hash ^ byte) * 1099511628211ull;
        }
        return hash;
    }

private:
    const Line& line;

    void AddMesh(std::shared_ptr<CollisionMesh> mesh, int columns, int layer) {
        for (int row = 0; row < Rows; ++row)
            for (int column = 0; column + 1 < columns; ++column) {
                const int a = row * columns + column, b = (row + 1) % Rows * columns + column;
                mesh->corners.insert(mesh->corners.end(), {a, b, a + 1, a + 1, b, b + 1});
            }
        Object& object = world.Scene().AddSleeping(Name("Mesh"));
        object.layer = layer;
        object.Add<MeshCollider>().data = std::move(mesh);
        object.Wake();
    }
    void AddStrip(const std::vector<float>& across, int layer) {
        auto mesh = std::make_shared<CollisionMesh>();
        for (int row = 0; row < Rows; ++row)
            for (float x : across)
                mesh->points.push_back(line.At(row, x) + Vec3(0, std::abs(x) == 10 ? 0.1f : 0.0f, 0));
        AddMesh(std::move(mesh), static_cast<int>(across.size()), layer);
    }
    void AddWall(float x) {
        auto mesh = std::make_shared<CollisionMesh>();
        for (int row = 0; row < Rows; ++row)
            for (float y : {x > 0 ? -1.0f : 6.0f, x > 0 ? 6.0f : -1.0f})
                mesh->points.push_back(line.At(row, x) + Vec3(0, y, 0));
        AddMesh(std::move(mesh), 2, Walls);
    }
    void AddCar(int row, float lane) {
        Object& object = world.Scene().AddSleeping(Name("Car"));
        object.layer = Bodies;
        Car car;
        car.row = row;
        car.lane = lane;
        car.body = object.Add<Body>();
        car.body->mass = 72;
        car.body->angularDrag = 2;
        BoxCollider& box = object.Add<BoxCollider>(); // clear of the road by 0.3: what touches costs time
        box.size = {2.7f, 0.7f, 7};
        box.centre.y = 0.07f;
        for (int i = 0; i < 4; ++i) {
            Object& hub = object.AddSleeping(Name("Wheel"));
            hub.at = {i < 2 ? 1.15f : -1.15f, 0.03f, i % 2 ? 2.6f : -2.5f};
            Wheel& wheel = hub.Add<Wheel>();
            wheel.layers = 1 << Ground;
            wheel.forwardFriction.stiffness = 14;
            wheel.sidewaysFriction = {i % 2 ? 0.12f : 0.075f, 1, 0.5f, 1, 2};
            car.wheels.push_back(wheel);
        }
        SetWorldPose(object,
                     {line.At(row, lane) + Vec3(0, 0.7f, 0), LookAlong(line.At(row + 1) - line.At(row))});
        object.Wake();
        cars.push_back(car);
    }
    void Drive(Car& car) {
        const Pose pose = car.body->GetPose();
        const auto away = [&](int row) {
            const Vec3 way = line.At(row) - pose.position;
            return glm::dot(way, way);
        };
        while (away(car.row + 1) < away(car.row))
            ++car.row;
        const float speed = glm::length(car.body->Velocity());
        const Vec3 aim = pose.ToLocal(line.At(car.row + 8 + static_cast<int>(speed * 0.25f), car.lane));
        float wanted = 130;
        for (int ahead = 0; ahead < 200; ahead += 20) {
            const float bend = glm::distance(line.sides[Line::Wrap(car.row + ahead)],
                                             line.sides[Line::Wrap(car.row + ahead + 20)]) /
                               29;
            const float corner = std::sqrt(18 / (bend + 1e-5f));
            wanted =
                std::min(wanted, std::sqrt(corner * corner + 2 * 13 * static_cast<float>(ahead) * 1.44f));
        }
        for (std::size_t i = 0; i < 4; ++i) {
            Wheel& wheel = *car.wheels[i];
            wheel.steerAngle =
                i % 2 ? std::clamp(glm::degrees(std::atan2(aim.x, aim.z)) * 1.2f, -20.0f, 20.0f) : 0;
            wheel.motorTorque = i % 2 || speed > wanted ? 0 : 250;
            wheel.brakeTorque = speed > wanted + 1 ? 100 : 0;
        }
    }
};

double ProcessorTime() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

double TimesRealTime(const Line& line, int apart, float across) {
    constexpr int Steps = 2500;
    Race race(line, apart, across);
    for (int i = 0; i < 250; ++i)
        race.Step();
    const double start = ProcessorTime();
    for (int i = 0; i < Steps; ++i)
        race.Step();
    return Steps * Clock::Step / (ProcessorTime() - start);
}

std::uint64_t RunHash(const Line& line) {
    Race race(line, 5, 1.9f);
    for (int i = 0; i < 5000; ++i)
        race.Step();
    return race.Hash();
}

bool Repeats(const Line& line) {
    const std::uint64_t once = RunHash(line);
    if (RunHash(line) != once)
        return false;
    std::uint64_t elsewhere = 0; // in a process of its own
    const std::string again = "'" + std::filesystem::canonical("/proc/self/exe").string() + "' hash";
    if (std::FILE* other = popen(again.c_str(), "r")) {
        if (std::fscanf(other, "%lu", &elsewhere) != 1)
            elsewhere = 0;
        pclose(other);
    }
    Race race(line, 5, 1.9f);
    for (int i = 0; i < 1000; ++i)
        race.Step();
    const auto state = race.physics.Save();
    const List<Car> cars = race.cars;
    for (int i = 0; i < 1000; ++i)
        race.Step();
    const std::uint64_t first = race.Hash();
    race.physics.Restore(*state);
    race.cars = cars;
    for (int i = 0; i < 1000; ++i)
        race.Step();
    return elsewhere == once && race.Hash() == first;
}
} // namespace

int main(int count, char** words) {
    const Line line;
    if (count > 1 && std::string_view(words[1]) == "hash") {
        std::cout << RunHash(line) << "\n";
        return 0;
    }
    Print("physics.bunched", TimesRealTime(line, 5, 1.9f), "x");
    Print("physics.spread", TimesRealTime(line, 200, 1.9f), "x");
    Print("physics.repeat", Repeats(line), "");
}
