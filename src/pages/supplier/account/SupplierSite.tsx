import { ScrollView, StyleSheet, View } from 'react-native';
import { StepRow } from '@/components/account/StepRow';
import { type Done, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { loadCategory } from '@/core/site/loaders';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { DecorateService, type TemplateCategory, type TemplatePackage } from '@/services/site/decorate';
import { TemplateTiles } from './TemplateTiles';

const STEPS = ['商品数据', '装修商城', '完成'];

interface State extends FrameState {
  step: number;
  industries: TemplateCategory[];
  industryId?: number;
  /** Of the chosen industry; none until they have arrived. */
  packages?: TemplatePackage[];
  packageId?: number;
  /** Why there are no packages. */
  lost: string;
  progress: string;
}

/** Fills a mall that has no data yet: with the goods of a trade, and with the look of its pages. */
export default class SupplierSite extends BasePage<State> {
  override state: State = { pageTitle: '初始化数据', step: 0, industries: [], lost: '', progress: '' };
  private filling = this.writeAction();

  override refresh() {
    this.load(DecorateService.loadTempCategory, (industries) =>
      this.setState({ industries, industryId: industries[0]?.Id }),
    );
  }

  protected override detour() {
    return this.filling.running && (() => void Toast.message('正在进行初始化...'));
  }

  private loadPackages = () => {
    const { industryId = 0 } = this.state;
    this.setState({ packages: undefined, packageId: undefined, lost: '' });
    DecorateService.loadTempList(
      industryId,
      this.latest('packages', (ok, answer) => {
        // Another trade has other packages.
        if (industryId !== this.state.industryId) return;
        if (ok) this.setState({ packages: answer, packageId: answer[0]?.Id });
        else this.setState({ lost: reasonOf(answer) || '加载失败' });
      }),
    );
  };

  private chooseIndustry = (industryId: number) => {
    if (industryId !== this.state.industryId) this.setState({ industryId, packages: undefined, packageId: undefined });
  };

  private goOn = () => {
    const { step, industryId, packages, packageId } = this.state;
    if (!industryId) return void Toast.message('请选择行业！');
    if (step === 1 && !packageId) return void Toast.message('请选择模版！');
    this.setState({ step: step + 1 });
    if (step === 0 && !packages) this.loadPackages();
  };

  private initData = () => {
    const { industryId = 0, packages = [], packageId } = this.state;
    const chosen = packages.find(({ Id }) => Id === packageId);
    if (!chosen) return void Toast.message('请选择模版！');
    const fill = (done: Done<unknown>) =>
      DecorateService.initProductsData(
        { categoryId: industryId, remoteId: chosen.Id, name: chosen.Name },
        ({ state, msg }) => {
          if (this.alive) this.setState({ progress: msg });
          if (state === 1) return;
          loadCategory(0, true);
          if (state === 200) done(true, msg);
          else done(false, msg);
        },
      );
    // It tells by itself how far it has come.
    this.commit(this.filling, fill, { isTold: true, next: () => {} });
  };

  private renderPackages() {
    const { packages, packageId, lost } = this.state;
    if (lost) return <Placeholder state="failed" text={lost} again={this.loadPackages} />;
    if (!packages) return <Placeholder state="loading" />;
    if (!packages.length) return <Placeholder text="该行业暂无模板包，请选择其他行业" />;
    return (
      <TemplateTiles
        entries={packages.map(({ Id, Name, Rendering }) => ({ Id, Name, picture: Rendering }))}
        chosenId={packageId}
        aspectRatio={1 / 1.145}
        choose={(id) => this.setState({ packageId: id })}
      />
    );
  }

  private renderSummary() {
    const { industries, industryId, packages = [], packageId, progress } = this.state;
    const isDone = this.filling.busy && !this.filling.running;
    const nameOf = (rows: readonly { Id: number; Name: string }[], id?: number) =>
      `[${rows.find(({ Id }) => Id === id)?.Name ?? ''}]`;
    return (
      <Card inside>
        <View style={styles.summary}>
          {isDone ? <Icon icon="icon_success" size={44} color={theme.successColor} /> : null}
          <Label>
            您已选择商品数据：<Run bold>{nameOf(industries, industryId)}</Run>
          </Label>
          <Label>
            您已选择模板包：<Run bold>{nameOf(packages, packageId)}</Run>
          </Label>
          {progress ? <Label type="gray" align="center" aria-live="polite" text={progress} /> : null}
          <View style={styles.note}>
            <Label type="gray" size="sm" text="创建商品数据并完成商城装修后，" />
            <Label type="gray" size="sm">
              {`更多设置请前往PC商城(${ApiConfig.domain})登录设置，然后开始您的销售。`}
            </Label>
          </View>
        </View>
      </Card>
    );
  }

  private renderFooter() {
    const { step } = this.state;
    const { busy, running } = this.filling;
    if (running) return null;
    const main = busy
      ? { title: '关闭', press: () => this.goLeftBack() }
      : step === 2
        ? { title: '开始初始化', press: this.initData }
        : { title: '下一步', press: this.goOn };
    return (
      <FootBar>
        {step > 0 && !busy ? (
          <Button size="lg" title="上一步" onPress={() => this.setState({ step: step - 1 })} />
        ) : null}
        <Button size="lg" type="primary" title={main.title} onPress={main.press} />
      </FootBar>
    );
  }

  override _render() {
    const { step, industries, industryId } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView contentContainerStyle={styles.body}>
          <Card inside>
            <StepRow titles={STEPS} step={step} />
          </Card>
          {step < 2 ? (
            <Label
              type="gray"
              size="sm"
              text={
                step
                  ? '可以挑选您最喜欢的模板包，进行初始化'
                  : '系统已经内置多个行业的标准化商品数据，您可直接选择使用。'
              }
            />
          ) : null}
          {step === 0 ? (
            industries.length ? (
              <TemplateTiles
                entries={industries.map(({ Id, Name, Icon: picture }) => ({ Id, Name, picture }))}
                chosenId={industryId}
                aspectRatio={4 / 3}
                choose={this.chooseIndustry}
              />
            ) : (
              <Placeholder text="暂无行业数据" again={() => this.refresh()} />
            )
          ) : null}
          {step === 1 ? this.renderPackages() : null}
          {step === 2 ? this.renderSummary() : null}
        </ScrollView>
        {this.renderFooter()}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  body: { flexGrow: 1, gap: theme.cardGap, padding: theme.cardGap },
  summary: { alignItems: 'center', gap: 10 },
  note: { alignSelf: 'stretch', gap: 2, padding: 10, borderRadius: 6, backgroundColor: theme.fieldColor },
});
