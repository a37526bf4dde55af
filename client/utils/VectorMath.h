#pragma once

/// Angles in degrees, clockwise from the right.
double getVectorAngle(double x, double y); ///< from 0 up to 360
double getVectorSize(double x, double y);
double getVectorSizeOnXAxis(double length, double angle);
double getVectorSizeOnYAxis(double length, double angle);
