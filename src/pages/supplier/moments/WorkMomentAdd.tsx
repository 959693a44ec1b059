import { ShareForm } from '@/components/feed/ShareForm';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { lookFirst } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { now } from '@/core/utils/clock';
import { isSince } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pictureFault } from '@/models/feed/pictures';
import type { ChosenStaff } from '@/models/office/chosenStaff';
import { mentionOf, plainLines } from '@/models/office/texts';
import { SupplierWorkService } from '@/services/office/work';
import { AMapService, AreaService } from '@/services/places/area';

interface State extends FrameState {
  content: string;
  managers: ChosenStaff[];
  isSelectAll: boolean;
}

/** Shares pictures and a text with the colleagues, and reminds some of them. */
export default class WorkMomentAdd extends BasePage<State> {
  override state: State = { pageTitle: '发表工作圈', content: '', managers: [], isSelectAll: false };
  private images: SelectImage[] = [];
  /** Goes with the share where the phone tells it in time. */
  private place = { longitude: 0, latitude: 0, address: '', fullAddress: '' };
  private saving = this.writeAction();

  private sent = lookFirst<{ content: string; since: number }, unknown>({
    name: 'moment',
    what: () => [this.content() + this.sizes()],
    find: ({ content, since }, done) => {
      SupplierWorkService.getMomentPages({ managerId: user.managerId }, (ok, page) => {
        if (!ok) return done(false, page);
        const isMine = ({ TextType, Text = '', AddTime }: (typeof page.rows)[number]) =>
          TextType === 'moment' && plainLines(Text) === content && isSince(AddTime, since);
        done(true, page.rows.some(isMine) || null);
      });
    },
  });

  override _componentDidMount() {
    AreaService.getCurrentLocation(
      ({ longitude, latitude, address }) => {
        this.place = { longitude, latitude, address: '', fullAddress: address };
        if (address || !(longitude > 0 && latitude > 0)) return;
        AMapService.getAddress(longitude, latitude, (ok, at) => {
          if (ok) this.place = { longitude, latitude, address: at.address, fullAddress: at.fullAddress };
        });
      },
      () => {},
    );
  }

  protected override isUnsent() {
    return this.state.content !== '' || this.images.length > 0;
  }

  private chooseManager = () => {
    const { managers: selectedList, isSelectAll } = this.state;
    NavigateHelper.navigate('ManagerList', {
      selectedList,
      isSelectAll,
      callback: (chosen) => this.setState({ managers: chosen.selectedList, isSelectAll: chosen.isSelectAll }),
    });
  };

  /** The text with those whom it mentions; everybody needs no naming. */
  private content() {
    const { content, managers, isSelectAll } = this.state;
    return (
      content + (isSelectAll ? '' : managers.map(({ Name, UserName }) => mentionOf(Name || UserName || '')).join(','))
    );
  }

  /** By their sizes pictures are known again after a reload. */
  private sizes = () => this.images.map(({ size }) => size).join();

  private onSave = () => {
    const { content, managers, isSelectAll } = this.state;
    const { images, place } = this;
    if (!images.length && !content) return Toast.message('发点什么吧！');
    const fault = pictureFault(images);
    if (fault) return Toast.message(fault);
    const receivers = isSelectAll ? -1 : managers.map(({ Id }) => Id).join(',');
    const moment = { ...place, images, content: this.content(), receivers };
    const trace = { content: moment.content, since: now() };
    const send = (sent: Done<unknown>) => SupplierWorkService.saveMoment(moment, sent);
    this.commit(this.saving, (done) => this.sent.write(trace, send, done), { success: '发布成功！', failure: '' });
  };

  override _render() {
    const { content, managers, isSelectAll } = this.state;
    return (
      <ShareForm
        images={this.images}
        content={content}
        placeholder="说点什么吧（必填）"
        isSaving={this.saving.running}
        onImages={(images) => {
          this.images = images;
          // A swipe asks as well, once the page is drawn with them.
          this.redraw();
        }}
        onContent={(text) => this.setState({ content: text })}
        onSave={this.onSave}
      >
        <Card>
          <ListRow
            title="@ 提醒谁看"
            detail={isSelectAll ? '所有人' : managers.map(({ Name, UserName }) => Name || UserName).join(',')}
            bottomSeparator="none"
            onPress={this.chooseManager}
          />
        </Card>
      </ShareForm>
    );
  }
}
