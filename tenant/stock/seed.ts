export interface StockState {
  depots: Depot[];
}

export interface Depot {
  Id: number;
  Name: string;
  Code: string;
  IsDefault: 0 | 1;
}

export const seedStock = (): StockState => ({
  depots: [
    { Id: 1, Name: '良渚总仓', Code: 'LZ', IsDefault: 1 },
    { Id: 2, Name: '下沙分仓', Code: 'XS', IsDefault: 0 },
  ],
});
