declare module 'des.js/lib/des/des.js' {
  interface Cipher {
    update(data: ArrayLike<number>): number[];
    final(): number[];
  }
  const DES: { create(options: { type: 'encrypt' | 'decrypt'; key: ArrayLike<number> }): Cipher };
  export default DES;
}
