/*
 * Turns a carousel of three platforms, 120 degrees apart, and checks places, sizes, drawing order
 * and how further moves add to a running turn.
 */
#include "client/menu/CarouselAnimator.h"

#include "tests/client/TestClient.h"

namespace {
struct Carousel : testing::Test {
    Carousel() {
        carousel->radius = {280, 0};
        carousel->setItems({make<CarouselAnimator::Platform>(), make<CarouselAnimator::Platform>(), make<CarouselAnimator::Platform>()});
        client.stage->addChild(carousel);
    }
    // Needs a turn towards smaller angles that reaches the given one; otherwise the loop would not
    // end.
    void turnTo(double angle) {
        while (carousel->angle() > angle) client.tick();
    }
    void expectPlaces(std::initializer_list<double> x, std::initializer_list<double> scale) {
        for (int i = 0; i < 3; ++i) {
            EXPECT_NEAR(carousel->getItemByIndex(i).x(), std::data(x)[i], 0.01);
            EXPECT_NEAR(carousel->getItemByIndex(i).scaleX(), std::data(scale)[i], 0.001);
        }
    }

    TestClient client;
    const Ref<CarouselAnimator> carousel = make<CarouselAnimator>();
};

TEST_F(Carousel, puts_the_nearest_in_front) {
    // An item at angle a from the front has x = 280 sin a and scale 0.775 + 0.225 cos a: 120
    // degrees give 242.49 and 0.6625.
    expectPlaces({0, 242.49, -242.49}, {1, 0.6625, 0.6625});
    EXPECT_EQ(carousel->childAt(2), &carousel->getItemByIndex(0));
    carousel->setAngle(-120);
    expectPlaces({-140, 280, -140}, {0.970, 0.775, 0.580});
    EXPECT_EQ(carousel->childAt(2), &carousel->getItemByIndex(0));
}

TEST_F(Carousel, adds_turns_up_but_never_to_half_a_circle) {
    carousel->moveBy(1, 2);
    turnTo(-120);
    carousel->moveBy(1, 2);
    EXPECT_EQ(carousel->selectedIndex(), 1) << "too early";
    // The first move ends at -210. From -151 at most 59 degrees are left, and 120 more make 179,
    // just under half a circle.
    turnTo(-151);
    carousel->moveBy(1, 2);
    EXPECT_EQ(carousel->selectedIndex(), 2);
    client.tick(100);
    EXPECT_DOUBLE_EQ(carousel->angle(), -330);
    carousel->moveBy(-1);
    carousel->moveBy(1);
    EXPECT_EQ(carousel->selectedIndex(), 2) << "there and back";
}
}
