declare module 'echarts/dist/echarts.common.min' {
  export * from 'echarts';
}
