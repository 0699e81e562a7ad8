import { MAX_REPORT_BYTES } from './operationsPdf';
import { OPERATIONS_ORIGIN } from './operationsSite';

/** Runs inside the site's pages. When a page shares or downloads a PDF, the phone's share panel opens instead. */
export const OPERATIONS_PDF_SCRIPT = `(function () {
  if (window.location.origin !== ${JSON.stringify(OPERATIONS_ORIGIN)} || window.__qimOperationsPdf) return;
  window.__qimOperationsPdf = true;

  const jobs = new Map();
  let sequence = 0;
  const pageShare = navigator.share && navigator.share.bind(navigator);
  const pageCanShare = navigator.canShare && navigator.canShare.bind(navigator);

  const isPdfName = (name) => /\\.pdf$/i.test(name || '');
  const isReport = (file) =>
    file.size > 0 && file.size <= ${MAX_REPORT_BYTES} && (file.type === 'application/pdf' || isPdfName(file.name));
  const reportIn = (data) => {
    const files = (data && data.files) || [];
    return files.length === 1 && files[0] && isReport(files[0]) ? files[0] : null;
  };

  window.__qimOperationsPdfResult = (id, error) => {
    const job = jobs.get(id);
    if (!job) return;
    clearTimeout(job.timer);
    jobs.delete(id);
    if (error) job.fail(new Error(error));
    else job.complete();
  };

  const shareReport = (file) =>
    new Promise((complete, fail) => {
      if (!isReport(file)) throw new Error('Choose a PDF report smaller than 12 MB.');
      sequence += 1;
      const id = Date.now().toString(36) + '-' + sequence;
      const reader = new FileReader();
      reader.onerror = () => fail(new Error('Unable to read this report.'));
      reader.onload = () => {
        const timeOut = () => window.__qimOperationsPdfResult(id, 'Sharing timed out. Please try again.');
        jobs.set(id, { complete, fail, timer: setTimeout(timeOut, 300000) });
        window.ReactNativeWebView.postMessage(
          JSON.stringify({
            type: 'qim-operations-pdf',
            id,
            mimeType: 'application/pdf',
            name: file.name || 'Truck-owner-report.pdf',
            base64: reader.result.slice(reader.result.indexOf(',') + 1),
          }),
        );
      };
      reader.readAsDataURL(file);
    });

  const replace = (name, value) =>
    Object.defineProperty(navigator, name, { configurable: true, writable: true, value });
  try {
    replace('canShare', (data) => Boolean(reportIn(data)) || Boolean(pageCanShare && pageCanShare(data)));
    replace('share', (data) => {
      const report = reportIn(data);
      if (report) return shareReport(report);
      if (pageShare) return pageShare(data);
      return Promise.reject(new Error('Please download the PDF report to share it.'));
    });
  } catch (error) {
    // If the browser refuses new functions, the download links below still work.
  }

  document.addEventListener(
    'click',
    (event) => {
      const link = event.target instanceof Element && event.target.closest('a[download]');
      if (!link || !isPdfName(link.download) || !/^(blob:|data:application\\/pdf)/i.test(link.href)) return;
      event.preventDefault();
      const name = link.download;
      fetch(link.href)
        .then((answer) => answer.blob())
        .then((content) => shareReport(new File([content], name, { type: 'application/pdf' })))
        .catch((error) => alert((error && error.message) || 'Unable to share this report. Please try again.'));
    },
    true,
  );
})();
true;`;
