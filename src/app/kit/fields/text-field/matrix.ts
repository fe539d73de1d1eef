/** Sixteen numbers, column after column; the translation stands in the elements 12, 13 and 14. */
export type Matrix = number[];

export const createMatrix = (): Matrix => [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];

function reuseTranslate3d(matrix: Matrix, x: number, y: number, z: number): void {
  matrix[12] = x;
  matrix[13] = y;
  matrix[14] = z;
}

/** Writes a · b into `out`, which may be either of them. */
export function multiplyInto(out: Matrix, a: Matrix, b: Matrix): void {
  const product = out.map((_, index) => {
    const row = index % 4;
    const column = index - row;
    return [0, 1, 2, 3].reduce((sum, step) => sum + a[step * 4 + row]! * b[column + step]!, 0);
  });
  product.forEach((value, index) => {
    out[index] = value;
  });
}

/** Has the matrix work about that point. */
export function transformOrigin(matrix: Matrix, { x, y, z }: { x: number; y: number; z: number }): void {
  const move = createMatrix();
  reuseTranslate3d(move, x, y, z);
  multiplyInto(matrix, move, matrix);
  reuseTranslate3d(move, -x, -y, -z);
  multiplyInto(matrix, matrix, move);
}

export function scaleXY(scale: number): Matrix {
  const matrix = createMatrix();
  matrix[0] = scale;
  matrix[5] = scale;
  return matrix;
}

export function translateXY(x: number, y: number): Matrix {
  const matrix = createMatrix();
  reuseTranslate3d(matrix, x, y, 0);
  return matrix;
}
