package ru.veltranik.crm.network;

import android.content.Context;
import com.facebook.react.modules.network.OkHttpClientProvider;
import java.io.File;
import java.io.IOException;
import okhttp3.Cache;
import okhttp3.Interceptor;
import okhttp3.MediaType;
import okhttp3.Request;
import okhttp3.RequestBody;
import okhttp3.Response;
import okio.BufferedSink;

/**
 * Android's HTTP client sends a request again by itself when its connection breaks before the reply, or after a 408.
 * The server may have carried it out by then: an expense would be booked twice. It spares a body that is "one-shot".
 */
public final class OneShotWrites {
  private static final long CACHE_BYTES = 10 * 1024 * 1024;

  private OneShotWrites() {}

  /** To be called before the first request. */
  public static void install(Context context) {
    // The factory makes several clients. Each with a cache of its own in this folder, they would spoil it.
    Cache cache = new Cache(new File(context.getCacheDir(), "http-cache"), CACHE_BYTES);
    OkHttpClientProvider.setOkHttpClientFactory(
        () ->
            OkHttpClientProvider.createClientBuilder()
                .cache(cache)
                .addInterceptor(OneShotWrites::wrap)
                .addNetworkInterceptor(OneShotWrites::send)
                .build());
  }

  static Response wrap(Interceptor.Chain chain) throws IOException {
    Request request = chain.request();
    // Sent without a body, it is wrapped like the others: a line removed by its number would take the next one along.
    if (request.method().equals("DELETE") && request.body() == null) request = request.newBuilder().delete().build();
    RequestBody body = request.body();
    if (body == null) return chain.proceed(request);
    return chain.proceed(request.newBuilder().method(request.method(), new OneShotBody(body)).build());
  }

  /** Runs anew for every address that a redirect leads to. */
  static Response send(Interceptor.Chain chain) throws IOException {
    Request request = chain.request();
    if (!(request.body() instanceof OneShotBody)) return chain.proceed(request);
    OneShotBody body = (OneShotBody) request.body();
    body.redirected = false;
    Response response = chain.proceed(request);
    body.redirected = response.isRedirect();
    return response;
  }

  private static final class OneShotBody extends RequestBody {
    private final RequestBody body;
    /** The server has sent it on without carrying it out. No redirect is followed with a one-shot body. */
    private volatile boolean redirected;

    OneShotBody(RequestBody body) {
      this.body = body;
    }

    @Override
    public boolean isOneShot() {
      return !redirected || body.isOneShot();
    }

    @Override
    public MediaType contentType() {
      return body.contentType();
    }

    @Override
    public long contentLength() throws IOException {
      return body.contentLength();
    }

    @Override
    public void writeTo(BufferedSink sink) throws IOException {
      body.writeTo(sink);
    }
  }
}
